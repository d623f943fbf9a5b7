using System.Net.NetworkInformation;
using System.Runtime.InteropServices;
using System.Security.Cryptography;
using System.Text;

namespace Platform;

/// <summary>Facts about the machine that the game runs on.</summary>
public static class Device
{
    /// <summary>The same for every run on this machine. Hashed, since the system's own id is not for servers.</summary>
    public static string Id { get; } = Convert.ToHexStringLower(
        SHA256.HashData(Encoding.UTF8.GetBytes("game " + (FirstLineOf("/etc/machine-id") ?? Environment.MachineName))))[..32];

    /// <summary>What the maker calls it.</summary>
    public static string Model { get; } = FirstLineOf("/sys/class/dmi/id/product_name") ?? "Desktop";

    /// <summary>What the user calls it.</summary>
    public static string Name => Environment.MachineName;

    public static string Type => "Desktop";

    public static string OperatingSystem => RuntimeInformation.OSDescription;

    public static string ProcessorType { get; } = CpuFact("model name") ?? RuntimeInformation.ProcessArchitecture.ToString();

    public static int ProcessorCount => Environment.ProcessorCount;

    /// <summary>MHz; 0 when unknown.</summary>
    public static int ProcessorFrequency { get; } = double.TryParse(CpuFact("cpu MHz"), out var frequency) ? (int)frequency : 0;

    /// <summary>MB.</summary>
    public static int MemorySize { get; } = (int)(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20);

    /// <summary>Whether the system's kernel knows one; for Linux.</summary>
    internal static bool HasSoundCard => Directory.Exists("/dev/snd");

    /// <summary>0 to 1, or -1 for a machine without a battery.</summary>
    public static float BatteryLevel =>
        int.TryParse(FirstLineOf("/sys/class/power_supply/BAT0/capacity"), out var percent) ? percent / 100f : -1;

    public static bool IsBatteryCharging => FirstLineOf("/sys/class/power_supply/BAT0/status") == "Charging";

    public static Reachability Reachability =>
        NetworkInterface.GetIsNetworkAvailable() ? Reachability.LocalNetwork : Reachability.None;

    private static string? CpuFact(string name)
    {
        var line = ReadLines("/proc/cpuinfo").FirstOrDefault(line => line.StartsWith(name, StringComparison.Ordinal));
        return line?[(line.IndexOf(':') + 1)..].Trim();
    }

    private static string? FirstLineOf(string path) =>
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
