using LanguageType = LanguageDefine.LanguageType;

/// <summary>Selects the letter spacing for the player's language.</summary>
internal static class LetterSpacing
{
    /// <param name="current">Returned if the language has no spacing of its own.</param>
    public static float Choose(float current, float cn, float kor, float jpn, float eng, float vnm, float tai, float idn) =>
        (LanguageType)Engine.Current.Settings.GetInt(LanguageDefine.prefsKey) switch
        {
            LanguageType.CHN or LanguageType.TWN => cn,
            LanguageType.ENG => eng,
            LanguageType.VNM => vnm,
            LanguageType.LANG_5 => kor,
            LanguageType.LANG_6 => jpn,
            LanguageType.LANG_7 => tai,
            LanguageType.LANG_8 => idn,
            _ => current,
        };
}
