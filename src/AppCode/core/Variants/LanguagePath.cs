namespace Plugins.Common;

/// <summary>Finds a resource's copy for the player's language.</summary>
internal static class LanguagePath
{
    /// <summary>The path itself when there is no such copy.</summary>
    public static string Of(string path)
    {
        var language = LanguageDefine.instance;
        return language.language == LanguageDefine.LanguageType.CHN ? path : language.getLanguageResPath(path) ?? path;
    }
}
