using Plugins.Base;

namespace Plugins.Utils;

/// <summary>
/// Bridge to the native layer, which responds with messages to this component's object. The callbacks of dialogs are static, so a later
/// instance can receive the player's choice if this one was destroyed.
/// </summary>
[LuaVisible]
public class BaseNativeProxy : Component
{
    private static readonly PreviewPackageCheck s_previewCheck = new();
    private static readonly Dictionary<ulong, (showConfirmCallback? Ok, showConfirmCallback? Cancel)> s_dialogCallbacks = [];
    private static BaseNativeProxy? s_instance;
    private static ulong s_lastDialogId;

    /// <summary>
    /// The last instance that was added to an object. It remains after its object is destroyed, and can still show dialogs.
    /// </summary>
    public static BaseNativeProxy? Instance => s_instance;

    /// <summary>Adds the bridge to an object, which receives all native messages from then on.</summary>
    public static BaseNativeProxy Init(SceneObject go) => AddTo<BaseNativeProxy>(go);

    public static bool IsPreviewPackage() => s_previewCheck.IsPreview(s_instance);

    /// <summary>Calls a service of the native layer. Returns an empty string if there is no native layer.</summary>
    public virtual string CommonCallNative(string methodName, string argsJson) =>
        NativeBridge.AppServices?.CallWithJson(methodName, argsJson) ?? "";

    public virtual void CsCallNative(string funname, params object?[] args) => NativeBridge.AppServices?.Call(funname, args);

    /// <summary>Calls a native method. Returns the default value if there is no native layer or the result has another type.</summary>
    public virtual T? CsCallNative<T>(string funname, params object?[] args) =>
        NativeBridge.AppServices?.Call(funname, args) is T result ? result : default;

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

    /// <summary>Shows a dialog with two buttons.</summary>
    public void showConfirm(
        string title, string msg, string okLabel, string cancelLabel, showConfirmCallback? okCallback,
        showConfirmCallback? cancelCallback = null)
    {
        var id = ++s_lastDialogId;
        s_dialogCallbacks[id] = (okCallback, cancelCallback);
        CsCallNative("showConfirm", title, msg, okLabel, cancelLabel, id.ToString());
    }

    /// <summary>Receives the player's choice: the dialog's ID, a line feed, and "1" for the first button.</summary>
    public void callback_showConfirm(string data)
    {
        BaseLogger.Warning("***** callback_showConfirm data: {0}", data);
        if (string.IsNullOrEmpty(data))
        {
            BaseLogger.Error("callback_showConfirm data is null or empty");
            return;
        }

        if (data.Split('\n') is not [var idText, var answer, ..])
        {
            BaseLogger.Error("callback_showConfirm {0} format is error", data);
            return;
        }

        BaseLogger.Warning("***** ary[0]:{0}, ary[1]:{1}", idText, answer);
        if (!ulong.TryParse(idText, out var id))
        {
            BaseLogger.Error("callback_showConfirm {0} format is error ({1})", data, $"\"{idText}\" is not the ID of a dialog.");
            return;
        }

        BaseLogger.Warning("***** callbackID: {0}", id);
        if (s_dialogCallbacks.Remove(id, out var callbacks))
            InvokeDialogCallback(callbacks, isConfirmed: answer == "1");
    }

    private protected static T AddTo<T>(SceneObject go) where T : BaseNativeProxy, new()
    {
        var proxy = go.GetComponent<T>();
        if (proxy == null)
            proxy = go.AddComponent<T>();
        s_instance = proxy;
        proxy.CsCallNative("setDefaultCallbackGameObj", go.Name);
        return proxy;
    }

    private static void InvokeDialogCallback((showConfirmCallback? Ok, showConfirmCallback? Cancel) callbacks, bool isConfirmed)
    {
        BaseLogger.Warning(isConfirmed ? "***** isConfirmed" : "***** cancel");
        try
        {
            (isConfirmed ? callbacks.Ok : callbacks.Cancel)?.Invoke();
        }
        catch (Exception exception)
        {
            BaseLogger.Error("callback_showConfirm callback({0}) error ({1})", isConfirmed, exception.Message);
        }
    }

    [LuaVisible]
    public delegate void showConfirmCallback();
}
