using Plugins.Base;
using Plugins.Utils;

namespace GameEngine.Dev;

/// <summary>Device information for the scripts, which may overwrite it.</summary>
[LuaVisible]
public static class DeviceInfo
{
    public static string device_id = Device.Id;
    public static string os = Device.OperatingSystem;
    public static string os_version = "Android";
    public static string device = Device.Model;
    public static string device_name = Device.Name;
    public static string device_type = Device.Type;

    /// <summary>Window size in pixels, such as "1280*720".</summary>
    public static string screen = "";

    /// <summary>The mobile network operator.</summary>
    public static string mno = "中国移动";

    /// <summary>The network type, such as "WIFI" or "4G".</summary>
    public static string nm = "WIFI";

    /// <summary>The IP address; empty until it is known.</summary>
    public static string ip = "";

    public static string processInfo = Device.ProcessorType;

    /// <summary>The battery level in percent that <see cref="GetBattery"/> returns if the device doesn't report one.</summary>
    public static float Battery = 100;

    public static string WifiName = "unknown";

    /// <summary>Signal strength in dBm.</summary>
    public static int WifiStrength;

    public static int WifiSpeed;

    private static readonly LocalAddressLookup s_addressLookup = new(address => ip = address);

    public static void Init()
    {
        try
        {
            var window = Engine.Current.Window;
            screen = $"{window.Width}*{window.Height}";
            processInfo = $"{Device.ProcessorType}(COUNT:{Device.ProcessorCount})";
            nm = GetNetWorkType();
            GetIPAddress();
        }
        catch (Exception exception)
        {
            BaseLogger.Error("Create DeviceInfo Error ({0})", exception.Message);
        }
    }

    /// <summary>Returns "WIFI", "3G" or "NONE".</summary>
    public static string GetNetWorkType() => ApmSystem.GetNetWorkType();

    /// <summary>Looks up the IP address unless it is known. Returns an empty string if that takes too long.</summary>
    public static string GetIPAddress()
    {
        if (string.IsNullOrEmpty(ip))
            s_addressLookup.Start();
        return ip;
    }

    /// <summary>Battery level in percent.</summary>
    public static float GetBattery() => Device.BatteryLevel is >= 0 and var level ? level * 100 : Battery;

    public static bool IsBatteryCharge() => Device.IsBatteryCharging;

    /// <summary>Sets <see cref="nm"/> from the native layer's code for the network type.</summary>
    public static void SetNetWorkType(int type) => nm = type switch
    {
        0 => "未知",
        1 => "未连接",
        2 => "OTHER",
        3 => "WIFI",
        4 => "2G",
        5 => "3G",
        6 => "4G",
        _ => $"移动网络:{type}",
    };
}
