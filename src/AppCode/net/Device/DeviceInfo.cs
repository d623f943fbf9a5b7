using Plugins.Base;
using Plugins.Utils;

namespace GameEngine.Dev;

/// <summary>What the game knows about the device it runs on. Scripts may overwrite all of it.</summary>
[LuaVisible]
public static class DeviceInfo
{
    public static string device_id = Device.Id;
    public static string os = Device.OperatingSystem;
    public static string os_version = "Android";
    public static string device = Device.Model;
    public static string device_name = Device.Name;
    public static string device_type = Device.Type;

    /// <summary>Width and height in pixels, with a "*" between them.</summary>
    public static string screen = "";

    /// <summary>The phone company.</summary>
    public static string mno = "中国移动";

    /// <summary>The kind of network.</summary>
    public static string nm = "WIFI";

    /// <summary>Empty until the system has told it.</summary>
    public static string ip = "";

    public static string processInfo = Device.ProcessorType;

    /// <summary>Per cent, for devices that don't tell it themselves.</summary>
    public static float Battery = 100;

    public static string WifiName = "unknown";

    /// <summary>dBm.</summary>
    public static int WifiStrength;

    public static int WifiSpeed;

    private static readonly AddressLookup s_addressLookup = new(address => ip = address);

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

    /// <summary>"WIFI", "3G" or "NONE".</summary>
    public static string GetNetWorkType() => ApmSystem.GetNetWorkType();

    /// <summary>The first address found. Until then each call asks the system again, and gives nothing yet.</summary>
    public static string GetIPAddress()
    {
        if (string.IsNullOrEmpty(ip))
            s_addressLookup.Start();
        return ip;
    }

    /// <summary>Per cent.</summary>
    public static float GetBattery() => Device.BatteryLevel is >= 0 and var level ? level * 100 : Battery;

    public static bool IsBatteryCharge() => Device.IsBatteryCharging;

    /// <summary>Takes over the native side's code for the kind of network.</summary>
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
