using GameEngine.UpdateSys;
using GameEngine.Utils;
using Plugins.Common;
using Plugins.Utils;

namespace GameEngine.ResNS;

/// <summary>Converts the paths of resources to local paths and URLs.</summary>
public static class ResManagerConfig
{
    /// <summary>Name of the coroutine runner that loads all resources.</summary>
    public const string coroutineName = "ResManager";

    public const string pathSlash = "/";

    /// <summary>Prepended to the path of each local file, without a separator.</summary>
    public static string basePath = "";

    private static string s_urlPrefix = "";

    /// <param name="u">Must end with a slash. "{0}" is the placeholder for a file's version.</param>
    public static void SetUrlPrefix(string u) => s_urlPrefix = u;

    /// <summary>The URL of the downloaded file if it exists, otherwise of the packaged file.</summary>
    public static string GetRealPath(string resPath) => PathHelper.GetWWWResPath(basePath + resPath);

    /// <summary>Returns the path under which the version lists contain a resource. It is the same path.</summary>
    public static string GetFilePath(string resPath) => resPath;

    /// <summary>The URL on the content server, with a placeholder for the version.</summary>
    public static string GetRealUrlPath(string resPath)
    {
        // The backup server may have taken over since the prefix was set.
        var url = s_urlPrefix + resPath;
        return DriverConfig.urlList?.GetCurrentDomainUrl(url) ?? url;
    }

    /// <summary>
    /// Whether a path stays within the resource folder once a request has unescaped it. Paths come from scripts and downloaded lists.
    /// </summary>
    internal static bool IsInRoot(string resPath) =>
        ResourceFolder.IsInside(FileUtils.resRoot, Uri.UnescapeDataString(resPath).TrimStart('/'));
}
