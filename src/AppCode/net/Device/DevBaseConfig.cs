namespace GameEngine.Dev;

public static class DevBaseConfig
{
    private static bool s_isDownloadingApk;

    /// <summary>Keeps the screen awake, which the game's window does by itself on this system.</summary>
    public static void SetScreenNeverSleep()
    {
    }

    /// <summary>Whether the system downloads a new version of the app.</summary>
    public static bool GetIsDowningApk() => s_isDownloadingApk;

    public static void SetIsDowningApk(bool value) => s_isDownloadingApk = value;
}
