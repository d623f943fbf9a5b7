namespace GameEngine.Dev;

public static class DevBaseConfig
{
    private static bool s_isDownloadingApk;

    /// <summary>Does nothing: the window itself keeps the screen on.</summary>
    public static void SetScreenNeverSleep()
    {
    }

    /// <summary>Whether the system is downloading a new version of the app.</summary>
    public static bool GetIsDowningApk() => s_isDownloadingApk;

    public static void SetIsDowningApk(bool value) => s_isDownloadingApk = value;
}
