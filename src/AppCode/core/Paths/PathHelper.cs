using Plugins.Utils;

namespace GameEngine.Utils;

/// <summary>
/// Converts relative resource paths to file paths and URLs. SA stands for the package's folder, PD for the folder of downloaded resources.
/// </summary>
public static class PathHelper
{
    /// <summary>Empty, since requests accept plain paths into the package.</summary>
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

    /// <summary>The URL of the downloaded file if it exists, otherwise of the packaged file.</summary>
    public static string GetWWWResPath(string resPath) =>
        IsFileExistInPD(resPath) ? GetWWWPDResPath(resPath) : GetWWWSAResPath(resPath);
}
