using Plugins.Base;

namespace Plugins.Utils;

/// <summary>
/// The game's door to the native side, which answers by messages to the object that carries it. All dialogs are shared,
/// so one may be answered after its object is gone.
/// </summary>
[LuaVisible]
public partial class BaseNativeProxy : Component
{
    private static readonly PreviewPackageCheck s_previewCheck = new();
    private static BaseNativeProxy? s_instance;

    /// <summary>The one that was put on an object last. It stays after that is destroyed, and still shows dialogs.</summary>
    public static BaseNativeProxy? Instance => s_instance;

    /// <summary>Puts the door on an object and has all messages sent there.</summary>
    public static BaseNativeProxy Init(SceneObject go) => AddTo<BaseNativeProxy>(go);

    public static bool IsPreviewPackage() => s_previewCheck.Ask(s_instance);

    /// <summary>Calls one of the native side's services; empty without a native side.</summary>
    public virtual string CommonCallNative(string methodName, string argsJson) =>
        NativeSide.Activity?.CallByJson(methodName, argsJson) ?? "";

    public virtual void CsCallNative(string funname, params object?[] args) => NativeSide.Activity?.Call(funname, args);

    /// <summary>Calls a method and returns its result; none without a native side.</summary>
    public virtual T? CsCallNative<T>(string funname, params object?[] args) =>
        NativeSide.Activity?.Call(funname, args) is T result ? result : default;

    public void LoggerInfo(string text) => BaseLogger.Info(text);

    public void LoggerWarning(string text) => BaseLogger.Warning(text);

    public void LoggerError(string text) => BaseLogger.Error(text);

    /// <summary>Sends an error report of the native side: server, player, code and message with "^" between them.</summary>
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

    /// <summary>Ends the app.</summary>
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
