namespace GameEngine.Utils;

/// <summary>
/// Tells the crash reports who plays what. Reports are lines on the console: no service for them runs on this system.
/// </summary>
public static class CrashReportUtils
{
    private static bool s_isInitialized;

    /// <summary>The app's id at the service.</summary>
    public static string APP_ID => Engine.Current.Settings.GetText("crash_report_app_id");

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
