namespace Plugins.Common;

/// <summary>Paths of files for a variant of the game. The developers call such a variant "themepark".</summary>
internal static class VariantPaths
{
    private const string DefaultMapVariant = "cn";

    public static string GetPath(string variant, string path) => $"themepark/{variant}/{path}";

    public static string GetMapPath(string mapVariant, string path) => mapVariant == DefaultMapVariant ? path : GetPath(mapVariant, path);
}
