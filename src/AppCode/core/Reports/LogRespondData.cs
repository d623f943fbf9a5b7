namespace Plugins.Utils;

/// <summary>The codes of error reports.</summary>
[LuaVisible]
public static class LogRespondData
{
    public const int RES_MD5CHECK_FAILED = 1001;
    public const int RES_WRITE_FAILED = 1002;
    public const int RES_VERSION_ERROR = 1004;
    public const int DLL_LOAD_FAILED = 1005;
    public const int RES_DOWNLOAD_FAILED = 1006;
    public const int CDN_SWITCH_TO_BACKUP = 1011;
    public const int APM_UPLOAD_FAILED = 1112;
    public const int SWITCH_TO_BGP = 1200;
    public const int BGP_CONNECT_FAILED = 1201;
    public const int NET_DELAY_SWITCH_TO_BGP = 1205;
    public const int ENTER_BGP_CONNECT = 9991;
    public const int ENTER_BGP_FAILED = 9992;
    public const int LOAD_BAK_SERVER_LIST_FAILED = 9993;
    public const int LOAD_BAK_KEY_CONFIG_FAILED = 9994;
    public const int LOAD_CDN_SERVER_LIST_FAILED = 9995;
    public const int LOAD_CDN_KEY_CONFIG_FAILED = 9996;

    /// <summary>Sends a report, like <see cref="ApmSystem.Send(int, string)"/>.</summary>
    [LuaVisible]
    public delegate void SimLogRespond(int code, string message);
}
