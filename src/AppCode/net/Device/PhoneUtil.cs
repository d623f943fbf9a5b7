using GameEngine.Dev;

namespace GameEngine.Utils;

/// <summary>More device information for the scripts, which may overwrite it.</summary>
[LuaVisible]
public static class PhoneUtil
{
    /// <summary>Clock speed in MHz.</summary>
    public static int processorFrequency = Device.ProcessorFrequency;

    public static int processorCount = Device.ProcessorCount;
    public static string processorType = Device.ProcessorType;
    public static string operatingSystem = Device.OperatingSystem;
    public static string graphicsDeviceName = Engine.Current.Graphics.Device.Name;

    /// <summary>RAM in MB.</summary>
    public static int memorySize = Device.MemorySize;

    public static string device_id = Device.Id;
    public static string os_version = "2.3.4";
    public static string device = Device.Model;
    public static string device_type = Device.Type;
    public static string screen = $"{Engine.Current.Window.Width}*{Engine.Current.Window.Height}";
    public static string mno = "中国移动";
    public static string nm = "WIFI";
    public static string ip = "";
    public static string mac_address = "";
    public static string processInfo = "";
    public static bool isInBackground;
    public static float Battery;
    public static string? WifiName;

    /// <summary>Signal strength in dBm.</summary>
    public static int WifiStrength;

    public static int WifiSpeed;

    private static readonly LocalAddressLookup s_addressLookup = new(address => ip = address);

    /// <summary>Model, CPU, GPU and RAM, separated by "#".</summary>
    public static string getDeviceModel() =>
        $"{JavaMrg.getInstance().getDeviceModel()}#{processorType}#{graphicsDeviceName}#{memorySize}MB";

    public static void GetNetWorkType() => nm = DeviceInfo.GetNetWorkType();

    public static void ReceiveNetWorkType(string str) => nm = str;

    public static float GetBattery() => Battery;

    /// <summary>Wi-Fi signal in bars, 0 to 5.</summary>
    public static int GetPhoneWifiValue() => WifiStrength switch
    {
        > 0 => 0,
        >= -50 => 5,
        >= -70 => 4,
        >= -80 => 3,
        >= -100 => 2,
        _ => 0,
    };

    /// <summary>Mobile signal strength; always 2.</summary>
    public static int GetSingelValue() => 2;

    public static void GetIPAddress()
    {
        if (string.IsNullOrEmpty(ip))
            s_addressLookup.Start();
    }

    public static string GetMacAddressByNetworkInformation()
    {
        if (string.IsNullOrEmpty(mac_address))
            mac_address = JavaMrg.getInstance().getMacAddress();
        return mac_address.Length > 0 ? mac_address : "none";
    }

    public static string getNetworkState() =>
        JavaMrg.getInstance().getNetworkState() is { Length: > 0 } state ? state : "none";

    // The following methods do nothing, but scripts still call them.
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
