using GameEngine.UpdateSys;
using Plugins.Utils;

namespace GameEngine.ResNS;

/// <summary>
/// Caches temporary downloads, which aren't saved in the resource folder, by path and MD5. They are stored with the platform's cached
/// bundles and cleared with them. Can be used on any thread.
/// </summary>
internal static class DownloadCache
{
    private static readonly Lock s_lock = new();

    /// <summary>Returns null if the file is missing or damaged.</summary>
    public static byte[]? Read(string filePath, string version)
    {
        var path = GetPath(filePath, version);
        lock (s_lock)
        {
            return version.Length > 0 && File.Exists(path) && FileUtils.ReadBinFromFile(path) is { } bytes
                && GameVersionEntryUtils.GenVersion(bytes) == version ? bytes : null;
        }
    }

    /// <param name="version">The MD5 of the bytes, which the caller has verified.</param>
    public static void Save(string filePath, string version, byte[] bytes)
    {
        lock (s_lock)
            FileUtils.CreateBinFile(GetPath(filePath, version), bytes);
    }

    private static string GetPath(string filePath, string version) =>
        Path.Combine(BundleCache.Folder, MD5Hash.Get(filePath), version, "data");
}
