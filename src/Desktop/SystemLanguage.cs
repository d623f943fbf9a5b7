namespace Desktop;

/// <summary>The language that the player's system shows its texts in.</summary>
internal static class SystemLanguage
{
    /// <summary>Such as "zh_CN"; empty where the system tells nothing.</summary>
    /// <param name="variable">Gives the value of one of the system's variables.</param>
    public static string Read(Func<string, string?> variable)
    {
        string[] names = ["LC_ALL", "LC_MESSAGES", "LANG"];
        var locale = names.Select(variable).FirstOrDefault(static value => !string.IsNullOrEmpty(value)) ?? "";

        // What follows tells the encoding, such as "zh_CN.UTF-8".
        return locale.Split('.', '@')[0];
    }
}
