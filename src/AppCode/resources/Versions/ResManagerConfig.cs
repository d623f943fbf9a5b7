using GameEngine.Utils;
using Plugins.Common;
using Plugins.Utils;

namespace GameEngine.ResNS;

/// <summary>Where a resource's path leads to.</summary>
public static class ResManagerConfig
{
    /// <summary>The runner of all that loads.</summary>
    public const string coroutineName = "ResManager";

    public const string pathSlash = "/";

    /// <summary>Stands before the path of each local read, without a separator.</summary>
    public static string basePath = "";

    private static string s_urlPrefix = "";

    /// <param name="u">With a slash at its end; "{0}" stands for a file's version.</param>
    public static void SetUrlPrefix(string u) => s_urlPrefix = u;

    /// <summary>The address of the downloaded copy when there is one, else of the packaged one.</summary>
    public static string GetRealPath(string resPath) => PathHelper.GetWWWResPath(basePath + resPath);

    public static string GetFilePath(string resPath) => resPath;

    /// <summary>The address on the content server, before the version is filled in.</summary>
    public static string GetRealUrlPath(string resPath)
    {
        // The main server may fail long after the prefix was set.
        var url = s_urlPrefix + resPath;
        return DriverConfig.urlList?.AtPresentDomain(url) ?? url;
    }

    /// <summary>Whether a path stays below the resource root; scripts and downloaded lists name paths.</summary>
    internal static bool IsInRoot(string resPath)
    {
        // Requests unescape the paths of files.
        var path = Uri.UnescapeDataString(resPath);
        var root = Path.GetFullPath(FileUtils.resRoot) + Path.DirectorySeparatorChar;
        return !path.Contains('\0') && Path.GetFullPath(root + path).StartsWith(root, StringComparison.Ordinal);
    }
}
