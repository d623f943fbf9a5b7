using System.Collections;

namespace GameEngine.Utils;

public sealed partial class JavaMrg
{
    /// <summary>Writes the screen's size to the log, now and once the phone has settled.</summary>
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
