using Plugins.Utils;

namespace GameEngine.Utils;

/// <summary>
/// File paths and request addresses of resources by their relative path. SA is the package's folder, PD the downloaded one.
/// </summary>
public static class PathHelper
{
    /// <summary>Requests take the package's paths as they are.</summary>
    public static string WWWStreamingAssetsPrefix => "";

    public static string WWWPersistentDataPrefix => "file://";

    public static string StreamingAssetsBasePath => Engine.Current.Folders.Package + "/";

    public static string PersistentDataBasePath => FileUtils.resRoot + "/";

    public static string WWWStreamingAssetsBasePath => WWWStreamingAssetsPrefix + StreamingAssetsBasePath;

    public static string WWWPersistentDataBasePath => WWWPersistentDataPrefix + PersistentDataBasePath;

    public static string GetWWWSAResPath(string resPath) => WWWStreamingAssetsBasePath + resPath;

    public static string GetWWWPDResPath(string resPath) => WWWPersistentDataBasePath + resPath;

    public static string GetPDResPath(string resPath) => PersistentDataBasePath + resPath;

    public static bool IsFileExistInPD(string resPath) => FileUtils.IsFileExists(GetPDResPath(resPath));

    /// <summary>The downloaded file when there is one, else the packaged one.</summary>
    public static string GetWWWResPath(string resPath) =>
        IsFileExistInPD(resPath) ? GetWWWPDResPath(resPath) : GetWWWSAResPath(resPath);
}
