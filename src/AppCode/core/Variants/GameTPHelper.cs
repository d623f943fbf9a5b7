using System.Collections;
using Plugins.Common;

namespace GameEngine.UpdateSys;

/// <summary>The package's variant as the game knows it: the server list names it.</summary>
[LuaVisible]
public static class GameTPHelper
{
    public const string I18NDriverFilePath = PromptTexts.FilePath;

    public static string themeParkName = "slg";

    /// <summary>The variant of what depends on the map; "cn" has no folder of its own.</summary>
    public static string themeParkMapContent = "cn";

    private static readonly PromptTexts s_texts = new();

    public static string GetTPPath(string path) => VariantPaths.In(themeParkName, path);

    public static string GetTPMapPath(string path) => GetTPMapPath(path, themeParkMapContent);

    public static string GetTPMapPath(string path, string tpMap) => VariantPaths.ForMap(tpMap, path);

    /// <summary>The text of a loading screen; the key itself without one.</summary>
    public static string I18NGetContent(string? key) => s_texts.Get(key);

    public static IEnumerator InitI18NContent()
    {
        yield return s_texts.Load(GetTPMapPath(I18NDriverFilePath));
    }

    public static void ClearI18NContent() => s_texts.Clear();

    /// <summary>Takes the variant from a text such as "themepark='abc' themeparkMap='xy'"; what it lacks stays.</summary>
    public static void InitTP(string? versionCC)
    {
        themeParkName = ExtractTPInfo(versionCC, "themepark='", "'") ?? themeParkName;
        themeParkMapContent = ExtractTPInfo(versionCC, "themeparkMap='", "'") ?? themeParkMapContent;
        GameConsole.Log($"GameTPHelper InitTP {versionCC} {themeParkName}");
    }

    /// <summary>What stands between the two marks; none when that is nothing.</summary>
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
