using Plugins.Base;
using Plugins.Utils;

namespace GameEngine.UpdateSys;

/// <summary>
/// The folder of downloaded resources. Paths come from downloaded lists, so a path that leads out of the folder is treated as a missing
/// file and never written. Can be used on any thread.
/// </summary>
internal static class ResourceFolder
{
    /// <param name="relativePath">Isn't checked, so it must be known to stay within the folder.</param>
    public static string GetFullPath(string relativePath) => $"{FileUtils.resRoot}/{relativePath}";

    public static bool HasFile(string relativePath) => IsInside(FileUtils.resRoot, relativePath) && File.Exists(GetFullPath(relativePath));

    /// <summary>The relative paths of all files.</summary>
    public static HashSet<string> ListFiles() => !Directory.Exists(FileUtils.resRoot)
        ? []
        : [.. Directory.EnumerateFiles(FileUtils.resRoot, "*", SearchOption.AllDirectories)
            .Select(static file => file[(FileUtils.resRoot.Length + 1)..].Replace('\\', '/'))];

    /// <summary>The MD5 of a file; null if the file doesn't exist.</summary>
    public static string? ComputeDigest(string relativePath) =>
        HasFile(relativePath) ? FileUtils.GenFileMD5(GetFullPath(relativePath)) : null;

    /// <summary>The content of a file; null if the file is missing or has another version.</summary>
    public static byte[]? ReadIfVersionMatches(string relativePath, string? version) =>
        version != null && HasFile(relativePath) && FileUtils.ReadBinFromFile(GetFullPath(relativePath)) is { } bytes
        && GameVersionEntryUtils.GenVersion(bytes) == version
            ? bytes
            : null;

    /// <summary>Creates or replaces a file. Logs an error and returns false if that fails.</summary>
    public static bool Write(string path, byte[] content)
    {
        if (IsInside(FileUtils.resRoot, path))
            return FileUtils.CreateBinFile(GetFullPath(path), content);

        BaseLogger.Error("{0} leads out of the resource folder", path);
        return false;
    }

    /// <summary>Whether a relative path stays within a folder.</summary>
    public static bool IsInside(string folder, string relativePath)
    {
        if (Path.IsPathRooted(relativePath) || relativePath.Contains('\0'))
            return false;

        var root = Path.GetFullPath(folder) + Path.DirectorySeparatorChar;
        return Path.GetFullPath(root + relativePath).StartsWith(root, StringComparison.Ordinal);
    }
}
