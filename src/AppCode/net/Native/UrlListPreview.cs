using Plugins.Common;

namespace Plugins.Utils;

/// <summary>Stands in until the server list itself knows the preview packages.</summary>
internal static class UrlListPreview
{
    public static bool IsPreviewPackage(
        this UrlList urlList, string os, string game_id, string plat, string game_key, string ver, string plat_id) => false;
}
