// The names of languages in strings and paths.
public sealed partial class LanguageDefine
{
    /// <summary>The languages with their codes and the names that operating systems use.</summary>
    private static readonly (string Code, LanguageType Type, string SystemName)[] s_codes =
    [
        ("ENG", LanguageType.ENG, "en"), ("TWN", LanguageType.TWN, "zh_TW"), ("VNM", LanguageType.VNM, "vi"),
        ("KOR", LanguageType.LANG_5, "ko"), ("JPN", LanguageType.LANG_6, "ja"), ("TAI", LanguageType.LANG_7, "th"),
        ("IDN", LanguageType.LANG_8, "id"), ("CHN", LanguageType.CHN, "zh"),
    ];

    /// <summary>The supported languages of the player's system. Regional variants come first.</summary>
    internal static IEnumerable<LanguageType> GetSystemLanguages() =>
        s_codes.Where(static language => Engine.Current.Speaks(language.SystemName)).Select(static language => language.Type);

    public static string GetLanguageStr(LanguageType type)
    {
        foreach (var (code, known, _) in s_codes)
        {
            if (known == type)
                return code;
        }

        return type.ToString();
    }

    /// <summary>The folder of localized resources. Empty for Chinese, the original language.</summary>
    public static string GetLocationStr(LanguageType type) => type == LanguageType.CHN ? "" : "location_" + GetLanguageStr(type);

    public static string GetLocationUIPath(LanguageType type) =>
        $"{Engine.Current.Folders.Package}/Resources/{GetLocationStr(type)}/UI/Atlas/asset/";

    public static string GetResLocationPath(LanguageType type) =>
        type == LanguageType.CHN ? "" : "Resources\\" + GetLocationStr(type);

    /// <param name="languageId">The value of a <see cref="LanguageType"/> minus 1.</param>
    public static LanguageType ParseByInt(int languageId) =>
        Enum.IsDefined((LanguageType)(languageId + 1)) ? (LanguageType)(languageId + 1) : LanguageType.CHN;

    /// <summary>The first language whose code the string contains, otherwise Chinese.</summary>
    public static LanguageType GetLanguageTypeByStr(string Str)
    {
        foreach (var (code, type, _) in s_codes)
        {
            if (Str.Contains(code, StringComparison.Ordinal))
                return type;
        }

        return LanguageType.CHN;
    }
}
