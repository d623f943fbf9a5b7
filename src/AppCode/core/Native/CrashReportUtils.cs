namespace GameEngine.Utils;

/// <summary>
/// Adds details about the player and the app to crash reports. There is no reporting service on desktops, so they are only written to the
/// console.
/// </summary>
public static class CrashReportUtils
{
    private static bool s_isInitialized;

    /// <summary>The app's ID at the reporting service.</summary>
    public static string APP_ID => Engine.Current.Settings.GetString("crash_report_app_id");

    public static bool IsInit => s_isInitialized;

    public static void Init()
    {
        GameConsole.Log($"[CrashReport] start, app: {APP_ID}, debug: {GameDefine.GAME_DEV_PUBLISH}");
        s_isInitialized = true;
    }

    public static void SetUserInfo(string userInfo)
    {
        if (s_isInitialized)
            GameConsole.Log($"[CrashReport] user: {userInfo}");
    }

    public static void SetBaseAppInfo(string channel, string version, string userTag, long delay)
    {
        if (s_isInitialized)
            GameConsole.Log($"[CrashReport] channel: {channel}, version: {version}, tag: {userTag}, delay: {delay}");
    }
}
