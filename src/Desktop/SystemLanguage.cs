namespace Desktop;

/// <summary>Reads the user's language from the environment variables.</summary>
internal static class SystemLanguage
{
    /// <summary>Returns a locale such as "zh_CN", or an empty string if none is set.</summary>
    /// <param name="variable">Returns the value of an environment variable, or null.</param>
    public static string Read(Func<string, string?> variable)
    {
        string[] names = ["LC_ALL", "LC_MESSAGES", "LANG"];
        var locale = names.Select(variable).FirstOrDefault(static value => !string.IsNullOrEmpty(value)) ?? "";

        // Removes the encoding and the modifier, as in "de_DE.UTF-8@euro".
        return locale.Split('.', '@')[0];
    }
}
