using Plugins.Base;

namespace Plugins.Utils;

public partial class BaseNativeProxy
{
    private static readonly Dictionary<ulong, (showConfirmCallback? Ok, showConfirmCallback? Cancel)> s_dialogCallbacks = [];
    private static ulong s_lastDialogId;

    [LuaVisible]
    public delegate void showConfirmCallback();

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
            BaseLogger.Error("callback_showConfirm {0} format is error ({1})", data, $"\"{idText}\" is no dialog's id.");
            return;
        }

        BaseLogger.Warning("***** callbackID: {0}", id);
        if (s_dialogCallbacks.Remove(id, out var callbacks))
            Answer(callbacks, isConfirmed: answer == "1");
    }

    private static void Answer((showConfirmCallback? Ok, showConfirmCallback? Cancel) callbacks, bool isConfirmed)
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
}
