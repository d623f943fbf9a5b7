/// <summary>Selects the letter spacing for the player's language.</summary>
internal static class LetterSpacing
{
    /// <param name="current">Returned if the language has no spacing of its own.</param>
    public static float Choose(float current, float cn, float kor, float jpn, float eng, float vnm, float tai, float idn) =>
        Engine.Current.Settings.GetInt(LanguageDefine.prefsKey) switch
        {
            1 or 3 => cn,
            2 => eng,
            4 => vnm,
            5 => kor,
            6 => jpn,
            7 => tai,
            8 => idn,
            _ => current,
        };
}
