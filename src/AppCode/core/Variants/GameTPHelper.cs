using System.Collections;
using Plugins.Common;

namespace GameEngine.UpdateSys;

/// <summary>Paths and strings of the game's variant, used once the game has started. The URL list sets the variant.</summary>
[LuaVisible]
public static class GameTPHelper
{
    public const string I18NDriverFilePath = PromptTexts.FilePath;

    public static string themeParkName = "slg";

    /// <summary>The variant for files that depend on the map. "cn" has no folder of its own.</summary>
    public static string themeParkMapContent = "cn";

    private static readonly PromptTexts s_texts = new();

    public static string GetTPPath(string path) => VariantPaths.GetPath(themeParkName, path);

    public static string GetTPMapPath(string path) => GetTPMapPath(path, themeParkMapContent);

    public static string GetTPMapPath(string path, string tpMap) => VariantPaths.GetMapPath(tpMap, path);

    /// <summary>The text of a loading screen. Returns the key itself if it has no text.</summary>
    public static string I18NGetContent(string? key) => s_texts.Get(key);

    public static IEnumerator InitI18NContent()
    {
        yield return s_texts.Load(GetTPMapPath(I18NDriverFilePath));
    }

    public static void ClearI18NContent() => s_texts.Clear();

    /// <summary>Parses a string such as "themepark='abc' themeparkMap='xy'". Missing values stay as they are.</summary>
    public static void InitTP(string? versionCC)
    {
        themeParkName = ExtractTPInfo(versionCC, "themepark='", "'") ?? themeParkName;
        themeParkMapContent = ExtractTPInfo(versionCC, "themeparkMap='", "'") ?? themeParkMapContent;
        GameConsole.Log($"GameTPHelper InitTP {versionCC} {themeParkName}");
    }

    /// <summary>The string between a prefix and a suffix; null if it is missing or empty.</summary>
    public static string? ExtractTPInfo(string? versionCC, string ePrefix, string eSuffix)
    {
        var start = versionCC?.IndexOf(ePrefix, StringComparison.Ordinal) ?? -1;
        if (start < 0)
            return null;

        start += ePrefix.Length;
        var end = versionCC!.IndexOf(eSuffix, start, StringComparison.Ordinal);
        return end > start ? versionCC[start..end] : null;
    }
}
