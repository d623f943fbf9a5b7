namespace Plugins.Common;

/// <summary>Where the files of one variant of the game lie; "themepark" is what the makers call such a variant.</summary>
internal static class VariantPaths
{
    private const string NoMapVariant = "cn";

    public static string In(string variant, string path) => $"themepark/{variant}/{path}";

    public static string ForMap(string map, string path) => map == NoMapVariant ? path : In(map, path);
}
