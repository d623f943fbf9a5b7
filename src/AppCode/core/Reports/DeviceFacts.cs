namespace Plugins.Utils;

/// <summary>What reports tell about the device.</summary>
internal static class DeviceFacts
{
    public static string Summary => $"{Device.Model}#{Device.ProcessorType}#{Device.MemorySize}MB";

    /// <summary>"WIFI", "3G" or "NONE".</summary>
    public static string Network => Device.Reachability switch
    {
        Reachability.LocalNetwork => "WIFI",
        Reachability.Carrier => "3G",
        _ => "NONE",
    };
}
