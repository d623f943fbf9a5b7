namespace Plugins.Common;

/// <summary>Finds the localized copies of resources.</summary>
internal static class PathLocalizer
{
    /// <summary>Returns the path itself if there is no localized copy.</summary>
    public static string Localize(string path)
    {
        var language = LanguageDefine.instance;
        return language.language == LanguageDefine.LanguageType.CHN ? path : language.getLanguageResPath(path) ?? path;
    }
}
