using Plugins.Utils;

namespace GameEngine.Dev;

/// <summary>Refreshes <see cref="DeviceInfo"/> from the native layer.</summary>
public static class DevProperty
{
    /// <summary>Updates the network type and the Wi-Fi details. Values that are missing from the response stay unchanged.</summary>
    public static void UpdateDeviceInfo()
    {
        if (NativeProxy.Instance is not BaseNativeProxy proxy)
            return;

        if (proxy.CommonCallNative("UtilsManager.getWifiInfo", "").Split(':') is [var name, var speedText, var strengthText, ..])
        {
            DeviceInfo.WifiName = name;
            if (int.TryParse(speedText, out var speed))
                DeviceInfo.WifiSpeed = speed;
            if (int.TryParse(strengthText, out var strength))
                DeviceInfo.WifiStrength = strength;
        }

        if (int.TryParse(proxy.CommonCallNative("UtilsManager.getNetworkStatus", ""), out var type))
            DeviceInfo.SetNetWorkType(type);
    }
}
