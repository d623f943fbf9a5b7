using System.Collections;

namespace Plugins.Common;

/// <summary>Paths and strings of the game's variant, used until the game starts. The first scene sets the variant.</summary>
public static class DriverTPHelper
{
    public const string I18NDriverFilePath = PromptTexts.FilePath;

    public static string themeParkName = "slg";

    /// <summary>The variant for files that depend on the map. "cn" has no folder of its own.</summary>
    public static string themeParkMapContent = "cn";

    private static readonly PromptTexts s_texts = new();

    public static string GetTPPath(string path) => VariantPaths.GetPath(themeParkName, path);

    public static string GetTPMapPath(string path) => GetTPMapPath(path, themeParkMapContent);

    public static string GetTPMapPath(string path, string tpMap) => VariantPaths.GetMapPath(tpMap, path);

    /// <summary>The text of a dialog. Returns the key itself if it has no text.</summary>
    public static string I18NGetContent(string? key) => s_texts.Get(key);

    public static IEnumerator InitI18NContent() => s_texts.Load(GetTPMapPath(I18NDriverFilePath));
}
