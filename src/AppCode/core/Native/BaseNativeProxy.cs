using Plugins.Base;

namespace Plugins.Utils;

/// <summary>
/// Bridge to the native layer, which responds with messages to this component's object. The callbacks of dialogs are static, so a later
/// instance can receive the player's choice if this one was destroyed.
/// </summary>
[LuaVisible]
public partial class BaseNativeProxy : Component
{
    private static readonly PreviewPackageCheck s_previewCheck = new();
    private static BaseNativeProxy? s_instance;

    /// <summary>
    /// The last instance that was added to an object. It remains after its object is destroyed, and can still show dialogs.
    /// </summary>
    public static BaseNativeProxy? Instance => s_instance;

    /// <summary>Adds the bridge to an object, which receives all native messages from then on.</summary>
    public static BaseNativeProxy Init(SceneObject go) => AddTo<BaseNativeProxy>(go);

    public static bool IsPreviewPackage() => s_previewCheck.Ask(s_instance);

    /// <summary>Calls a service of the native layer. Returns an empty string if there is no native layer.</summary>
    public virtual string CommonCallNative(string methodName, string argsJson) =>
        NativeSide.Activity?.CallByJson(methodName, argsJson) ?? "";

    public virtual void CsCallNative(string funname, params object?[] args) => NativeSide.Activity?.Call(funname, args);

    /// <summary>Calls a native method and returns its result. Returns null if there is no native layer.</summary>
    public virtual T? CsCallNative<T>(string funname, params object?[] args) =>
        NativeSide.Activity?.Call(funname, args) is T result ? result : default;

    public void LoggerInfo(string text) => BaseLogger.Info(text);

    public void LoggerWarning(string text) => BaseLogger.Warning(text);

    public void LoggerError(string text) => BaseLogger.Error(text);

    /// <summary>Sends an error report of the native layer. The fields are server, player, code and message, separated by "^".</summary>
    public void CallApmSystem(string text)
    {
        try
        {
            var fields = text.Split('^');
            ApmSystem.Send(int.Parse(fields[0]), fields[1], int.Parse(fields[2]), fields[3]);
        }
        catch (Exception exception)
        {
            BaseLogger.Warning("BaseNativeProxy调用ApmSystem失败 str({0}) error({1})", text, exception.Message);
        }
    }

    public void exit() => CsCallNative("exit");

    private protected static T AddTo<T>(SceneObject go) where T : BaseNativeProxy, new()
    {
        var proxy = go.GetComponent<T>();
        if (proxy == null)
            proxy = go.AddComponent<T>();
        s_instance = proxy;
        proxy.CsCallNative("setDefaultCallbackGameObj", go.Name);
        return proxy;
    }
}
