namespace GameEngine.Dev;

public static class DevBaseConfig
{
    private static bool _isDownloadingApk;

    /// <summary>Keeps the screen awake, which the game's window does by itself on this system.</summary>
    public static void SetScreenNeverSleep()
    {
    }

    /// <summary>Whether the system downloads a new version of the app.</summary>
    public static bool GetIsDowningApk() => _isDownloadingApk;

    public static void SetIsDowningApk(bool value) => _isDownloadingApk = value;
}
