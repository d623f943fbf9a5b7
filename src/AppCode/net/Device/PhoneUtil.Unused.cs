namespace GameEngine.Utils;

// Scripts still call these methods, but they do nothing.
public static partial class PhoneUtil
{
    public static void Vibrate()
    {
    }

    /// <summary>The window itself keeps the screen on.</summary>
    public static void DonotSleep()
    {
    }

    public static void CopyTextToPhone(string text)
    {
    }

    public static void GetOSVersion()
    {
    }

    public static void GetAppVersion()
    {
    }

    public static void GetSpeechInitState()
    {
    }

    public static void ReceiveAppVersion(string str)
    {
    }

    public static void GetOperator()
    {
    }

    public static void StartPopMessage(int waitVigourTime, List<bool> setMsgs)
    {
    }

    public static void GetProcessInfo()
    {
    }

    public static void bugAlert(string bugMsg)
    {
    }

    public static void restartGame()
    {
    }

    public static void StartTalk()
    {
    }

    public static void StopTalk()
    {
    }

    public static void EndTalk(string str)
    {
    }

    public static void PlayTalk(string talkpath)
    {
    }

    public static void SetVolume(float valume)
    {
    }
}
