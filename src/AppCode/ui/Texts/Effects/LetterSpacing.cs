using LanguageType = LanguageDefine.LanguageType;

/// <summary>Selects the letter spacing for the player's language.</summary>
internal static class LetterSpacing
{
    public static float GetForCurrentLanguage(
        float fallbackSpacing, float chinese, float korean, float japanese,
        float english, float vietnamese, float thai, float indonesian) =>
        (LanguageType)Engine.Current.Settings.GetInt(LanguageDefine.prefsKey) switch
        {
            LanguageType.CHN or LanguageType.TWN => chinese,
            LanguageType.ENG => english,
            LanguageType.VNM => vietnamese,
            LanguageType.LANG_5 => korean,
            LanguageType.LANG_6 => japanese,
            LanguageType.LANG_7 => thai,
            LanguageType.LANG_8 => indonesian,
            _ => fallbackSpacing,
        };
}
