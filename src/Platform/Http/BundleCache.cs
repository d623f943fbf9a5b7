using System.Globalization;
using System.Security.Cryptography;
using System.Text;

namespace Platform;

/// <summary>Cache of downloaded bundles, with a folder per address and a subfolder per version.</summary>
public static class BundleCache
{
    /// <summary>Can be deleted entirely or partly at any time.</summary>
    public static string Folder => Path.Combine(Engine.Current.Folders.Persistent, "Cache", "Shared");

    public static void Clear()
    {
        if (Directory.Exists(Folder))
            Directory.Delete(Folder, recursive: true);
    }

    internal static string GetPath(string address, uint version)
    {
        var name = Path.GetFileNameWithoutExtension(address.Split('?')[0]);
        var hash = Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(address)), 0, 8);
        return Path.Combine(Folder, $"{name}_{hash}", version.ToString(CultureInfo.InvariantCulture), "data");
    }

    /// <summary>Stores a download. If that fails, the bundle is downloaded again next time.</summary>
    internal static void Save(string path, byte[] bytes)
    {
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            AtomicFile.Write(path, bytes);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            GameConsole.Warn($"{path} cannot be cached: {error.Message}");
        }
    }
}
