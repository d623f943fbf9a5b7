using System.Collections;

namespace GameEngine.Utils;

public sealed partial class JavaMrg
{
    /// <summary>Logs the window size now and 0.1 seconds later, when the phone has finished resizing.</summary>
    public void UpdateBGSize(string msg = "")
    {
        GameLogger.Warning("收到来自Java的消息，调用UpdateBGSize()");
        LogScreenSize(1);
        StartTask(LogSizeLater());
    }

    private static IEnumerator LogSizeLater()
    {
        yield return new WaitSeconds(0.1f);
        LogScreenSize(2);
    }

    private static void LogScreenSize(int step)
    {
        var window = Engine.Current.Window;
        GameLogger.Warning("UpdateBGSize {0}: {1} x {2}", step, window.Width, window.Height);
    }
}
