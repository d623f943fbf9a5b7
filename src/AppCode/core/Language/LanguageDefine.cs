using System.Diagnostics;

/// <summary>Stores the game's language and finds localized resources.</summary>
[LuaVisible]
public sealed class LanguageDefine
{
    private const LanguageType DefaultLanguage = LanguageType.CHN;
    private const string TraceTag = "[SEALANG] ";

    private static readonly string s_traceSeparator = new('=', 26);
    private static LanguageDefine? s_instance;

    /// <summary>The languages with their codes and the names that operating systems use.</summary>
    private static readonly (string Code, LanguageType Type, string SystemName)[] s_languages =
    [
        ("ENG", LanguageType.ENG, "en"), ("TWN", LanguageType.TWN, "zh_TW"), ("VNM", LanguageType.VNM, "vi"),
        ("KOR", LanguageType.LANG_5, "ko"), ("JPN", LanguageType.LANG_6, "ja"), ("TAI", LanguageType.LANG_7, "th"),
        ("IDN", LanguageType.LANG_8, "id"), ("CHN", LanguageType.CHN, "zh"),
    ];

    private GetLanguageResPathFunc? _hasLocalizedCopy;
    private LanguageType _language = DefaultLanguage;

    private LanguageDefine() => GameConsole.Log("[当前语言]: " + _language);

    public static LanguageDefine instance => s_instance ??= new LanguageDefine();

    /// <summary>The settings key for the player's language.</summary>
    public static string prefsKey => "GAME_LANGUAGE";

    /// <summary>The current language. Setting it also saves it in the settings.</summary>
    public LanguageType language
    {
        get => _language;
        set
        {
            _language = value;
            GameConsole.Log(TraceTag + value);
            LogCallStack();
            GameConsole.Log(TraceTag + s_traceSeparator);
            Engine.Current.Settings.Set(prefsKey, (int)value);
        }
    }

    public string languageStr => GetLanguageStr(_language);

    /// <summary>Returns the saved language if the array contains it, otherwise Chinese. Doesn't change the current language.</summary>
    public static LanguageType GetCurrentLanguage(LanguageType[]? array)
    {
        GameConsole.Log(TraceTag + "GetCurrentLanguage - called");
        LogCallStack();
        GameConsole.Log(TraceTag + s_traceSeparator);
        var stored = Engine.Current.Settings.GetInt(prefsKey);
        GameConsole.Log(TraceTag + "stored: " + stored);

        var type = (LanguageType)stored;
        var isValid = Enum.IsDefined(type) && array != null && array.Contains(type);
        if (!isValid)
            type = DefaultLanguage;
        GameConsole.Log($"{TraceTag}{(isValid ? "valid" : "fallback")}: {type}");
        return type;
    }

    /// <summary>Sets the function that returns whether a resource has a localized copy. Null removes it.</summary>
    public void SetLanguageFunc(GetLanguageResPathFunc? func) => _hasLocalizedCopy = func;

    /// <summary>The path of a resource's localized copy; null if there is none.</summary>
    public string? getLanguageResPath(string path)
    {
        if (_hasLocalizedCopy == null || !_hasLocalizedCopy(path.ToLowerInvariant()))
            return null;

        var dot = path.LastIndexOf('.');
        var (stem, extension) = dot < 0 ? (path, "") : (path[..dot], path[(dot + 1)..]);
        var location = GetLocationStr(_language);
        return $"{location}/{stem}_{location}.{extension}";
    }

    /// <summary>Does nothing; kept for the scripts.</summary>
    public void saveLanguage(LanguageType newLanguage)
    {
    }

    /// <summary>Does nothing; kept for the scripts.</summary>
    public void saveLanguageEnd()
    {
    }

    /// <summary>Does nothing; kept for the scripts.</summary>
    public void InitSystemLanguage()
    {
    }

    public static string GetLanguageStr(LanguageType type)
    {
        foreach (var language in s_languages)
        {
            if (language.Type == type)
                return language.Code;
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
        foreach (var (code, type, _) in s_languages)
        {
            if (Str.Contains(code, StringComparison.Ordinal))
                return type;
        }

        return LanguageType.CHN;
    }

    /// <summary>The supported languages that match the player's system, regional variants first.</summary>
    internal static IEnumerable<LanguageType> GetSystemLanguages() =>
        s_languages.Where(static language => Engine.Current.IsSystemLanguage(language.SystemName)).Select(static language => language.Type);

    private static void LogCallStack()
    {
        foreach (var frame in new StackTrace(2).GetFrames())
            GameConsole.Log(TraceTag + CallStack.Format(frame));
    }

    /// <summary>Returns whether a resource has a localized copy.</summary>
    /// <param name="path">In lower case.</param>
    [LuaVisible]
    public delegate bool GetLanguageResPathFunc(string path);

    /// <summary>The settings store the numeric values.</summary>
    [LuaVisible]
    public enum LanguageType
    {
        CHN = 1,
        ENG = 2,
        TWN = 3,
        VNM = 4,
        LANG_5 = 5,
        LANG_6 = 6,
        LANG_7 = 7,
        LANG_8 = 8,
        LANG_9 = 9,
    }
}
