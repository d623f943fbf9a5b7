using GameEngine.Utils;
using Plugins.Common;

namespace Plugins.Utils;

public static class PathUtils
{
    private const string ResourceFolder = "assets/resources/";

    /// <summary>The URL of a file in the persistent folder.</summary>
    public static string TranFilePathForWWW_AtPersistentDataPath(string path) => PathHelper.WWWPersistentDataPrefix + path;

    /// <summary>The URL of a file in the package.</summary>
    public static string TranFilePathForWWW_AtStreamingAssetsPath(string path) => PathHelper.WWWStreamingAssetsPrefix + path;

    /// <summary>The URL of the downloaded file if it exists, otherwise of the packaged file.</summary>
    public static string ToABResFilePathForWWW(string filePath) => PathHelper.GetWWWResPath(filePath);

    /// <summary>The part of a path between the resource folder and the bundle suffix.</summary>
    public static string ToResFilePathForResources(string filePath)
    {
        var folder = filePath.IndexOf(ResourceFolder, StringComparison.Ordinal);
        var start = folder < 0 ? 0 : folder + ResourceFolder.Length;
        var end = filePath.LastIndexOf(DriverCommPaths.ABFilePostfix, StringComparison.Ordinal);
        return end < start ? filePath[start..] : filePath[start..end];
    }
}
