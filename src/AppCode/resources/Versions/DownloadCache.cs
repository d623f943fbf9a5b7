using GameEngine.UpdateSys;
using Plugins.Utils;

namespace GameEngine.ResNS;

/// <summary>
/// Downloads that are no part of the resources, by file and MD5. They lie among the platform's cached bundles, in a folder for
/// each version below one for the file, and are cleared with them. Any thread.
/// </summary>
internal static class DownloadCache
{
    private static readonly Lock s_lock = new();

    /// <summary>None for an unknown or damaged file.</summary>
    public static byte[]? Read(string filePath, string version)
    {
        var path = PathOf(filePath, version);
        lock (s_lock)
        {
            return version.Length > 0 && File.Exists(path) && FileUtils.ReadBinFromFile(path) is { } bytes
                && GameVersionEntryUtils.GenVersion(bytes) == version ? bytes : null;
        }
    }

    /// <param name="version">The digest of the bytes, which the caller has checked.</param>
    public static void Save(string filePath, string version, byte[] bytes)
    {
        lock (s_lock)
            FileUtils.CreateBinFile(PathOf(filePath, version), bytes);
    }

    private static string PathOf(string filePath, string version) =>
        Path.Combine(BundleCache.Folder, MD5Hash.Get(filePath), version, "data");
}
