namespace Plugins.Utils;

/// <summary>
/// Posts error reports to the developers' server, without retrying or waiting for the response. Nothing is sent unless the settings contain
/// the server's address.
/// </summary>
[LuaVisible]
public static class ApmSystem
{
    private const string HostSetting = "apm_host";
    private const string TokenSetting = "apm_token";
    private const string DefaultToken = "d7a20c5fb93e14a0c";

    /// <summary>Reported if there is no native layer to ask.</summary>
    private const string NotSupported = "NotSupport";

    public static string gameVersion = "<unknown>";

    private static int s_serverId;
    private static string s_uid = "0";
    private static string s_channel = "";

    /// <summary>Sets the server and the player for later reports.</summary>
    public static void SetServerAndUID(int server_id, string? uid)
    {
        s_serverId = server_id;
        s_uid = string.IsNullOrEmpty(uid) ? "0" : uid;
    }

    /// <summary>Sets the app store from which the game was installed.</summary>
    public static void SetChannel(string? channel) => s_channel = channel ?? "";

    public static void Send(int code, string code_msg) => Send(s_serverId, s_uid, code, code_msg);

    public static void Send(int server_id, string uid, int code, string code_msg)
    {
        GameConsole.Log($"[APM] connect server_id:{server_id}, uid:{uid}, code:{code}, code_msg:{code_msg}");
        var settings = Engine.Current.Settings;
        var host = settings.GetString(HostSetting);
        if (host.Length == 0)
            return;

        var form = new HttpForm();
        form.Add("server_id", server_id.ToString());
        form.Add("uid", uid);
        form.Add("log_time", GetLogTime().ToString());
        form.Add("code", code.ToString());
        form.Add("code_msg", code_msg);
        form.Add("did", Device.Id);
        form.Add("device", "android");
        form.Add("device_name", Device.Model);
        form.Add("game_version", gameVersion);
        form.Add("os", Device.OperatingSystem);
        form.Add("os_version", GetOSVersion());
        form.Add("Mno", GetMno());
        form.Add("Nm", GetNetWorkType());
        form.Add("channel", s_channel);
        WWWHelper.SimpleOneWayPost($"http://{host}/api/apm/{settings.GetString(TokenSetting, DefaultToken)}", form);
    }

    /// <summary>"WIFI", "3G" or "NONE".</summary>
    public static string GetNetWorkType() => Device.Reachability switch
    {
        Reachability.LocalNetwork => "WIFI",
        Reachability.Carrier => "3G",
        _ => "NONE",
    };

    public static string GetOSVersion() => CallNativeBridge("getOSVersion");

    /// <summary>The mobile network operator.</summary>
    public static string GetMno() => CallNativeBridge("getMno");

    private static string CallNativeBridge(string method)
    {
        // Not compared with ==, which treats a destroyed component as null: the bridge still works after its object is destroyed.
        var proxy = BaseNativeProxy.Instance;
        return ReferenceEquals(proxy, null) ? NotSupported : proxy.CsCallNative<string>(method) ?? NotSupported;
    }

    private static int GetLogTime() => (int)Math.Round((Engine.Current.Clock.UtcNow - DateTimeOffset.UnixEpoch).TotalSeconds);
}
