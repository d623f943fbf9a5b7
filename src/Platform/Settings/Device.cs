using System.Net.NetworkInformation;
using System.Runtime.InteropServices;
using System.Security.Cryptography;
using System.Text;

namespace Platform;

public static class Device
{
    /// <summary>Permanent ID of this machine. Hashed, since servers shouldn't learn the system's own ID.</summary>
    public static string Id { get; } = Convert.ToHexStringLower(
        SHA256.HashData(Encoding.UTF8.GetBytes("game " + (ReadFirstLine("/etc/machine-id") ?? Environment.MachineName))))[..32];

    /// <summary>Product name given by the manufacturer.</summary>
    public static string Model { get; } = ReadFirstLine("/sys/class/dmi/id/product_name") ?? "Desktop";

    /// <summary>Host name.</summary>
    public static string Name => Environment.MachineName;

    public static string Type => "Desktop";

    public static string OperatingSystem => RuntimeInformation.OSDescription;

    public static string ProcessorType { get; } = ReadCpuInfo("model name") ?? RuntimeInformation.ProcessArchitecture.ToString();

    public static int ProcessorCount => Environment.ProcessorCount;

    /// <summary>In MHz; 0 if unknown.</summary>
    public static int ProcessorFrequency { get; } = double.TryParse(ReadCpuInfo("cpu MHz"), out var frequency) ? (int)frequency : 0;

    /// <summary>In MB.</summary>
    public static int MemorySize { get; } = (int)(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20);

    /// <summary>Whether the kernel lists a sound card. Linux only.</summary>
    internal static bool HasSoundCard => Directory.Exists("/dev/snd");

    /// <summary>0 to 1, or -1 without a battery.</summary>
    public static float BatteryLevel => int.TryParse(ReadBatteryFile("capacity"), out var percent) ? percent / 100f : -1;

    public static bool IsBatteryCharging => ReadBatteryFile("status") == "Charging";

    public static Reachability Reachability =>
        NetworkInterface.GetIsNetworkAvailable() ? Reachability.LocalNetwork : Reachability.None;

    /// <summary>Some laptops count their batteries from 1.</summary>
    private static string? ReadBatteryFile(string name) =>
        ReadFirstLine("/sys/class/power_supply/BAT0/" + name) ?? ReadFirstLine("/sys/class/power_supply/BAT1/" + name);

    private static string? ReadCpuInfo(string name)
    {
        var line = ReadLines("/proc/cpuinfo").FirstOrDefault(line => line.StartsWith(name, StringComparison.Ordinal));
        return line?[(line.IndexOf(':') + 1)..].Trim();
    }

    private static string? ReadFirstLine(string path) =>
        ReadLines(path).FirstOrDefault()?.Trim() is { Length: > 0 } line ? line : null;

    private static IEnumerable<string> ReadLines(string path)
    {
        try
        {
            return File.Exists(path) ? File.ReadAllLines(path) : [];
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return [];
        }
    }
}
