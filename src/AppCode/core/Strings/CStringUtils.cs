namespace GameEngine.Utils;

/// <summary>String functions for the scripts. Lengths and indices count UTF-16 code units.</summary>
[LuaVisible]
public static class CStringUtils
{
    public static string[] SplitWithString(string sourceString, string splitString) => sourceString.Split(splitString);

    /// <summary>The number of Latin letters, digits and underscores.</summary>
    public static int LengthForNotCN(string test) =>
        test.Count(static character => char.IsAsciiLetterOrDigit(character) || character == '_');

    public static int Length(string? text) => text?.Length ?? 0;

    public static int IndexOf(string text, string sub) => text.IndexOf(sub, StringComparison.Ordinal);

    /// <summary>The substring between two indices, both inclusive.</summary>
    /// <param name="end_index">Negative values count from the end: -1 is the last character.</param>
    public static string Sub(string text, int start_index, int end_index)
    {
        var end = end_index < 0 ? text.Length + end_index : end_index;
        if (start_index >= 0 && end < text.Length && start_index <= end + 1)
            return text[start_index..(end + 1)];

        GameLogger.Error("String Sub Err!!!:{0}", text);
        return "";
    }

    /// <summary>The names of the object and its ancestors, from the root down, separated by "/".</summary>
    public static string getGameObjectFullName(SceneObject? go)
    {
        if (go == null)
            return "NULL";

        var name = go.Name;
        for (var parent = go.Transform.Parent; parent != null; parent = parent.Parent)
            name = $"{parent.Name}/{name}";
        return name;
    }

    public static string Trim(string str) => str.Trim();

    /// <summary>The width of a string on a single line, in pixels.</summary>
    public static int CalTextLength(Text text)
    {
        var font = text.Font != null ? text.Font : Font.Default;
        font.RequestCharacters(text.Content, text.FontSize, text.FontStyle);
        var length = 0;
        foreach (var character in text.Content)
        {
            // The first half of the surrogate pair was counted already.
            if (char.IsLowSurrogate(character))
                continue;

            font.TryGetCharacter(character, out var glyph, text.FontSize);
            length += glyph.Advance;
        }

        return length;
    }

    /// <summary>Converts a number to digits. Except in base 10, negative numbers are written as 64-bit two's complement.</summary>
    /// <param name="toBase">2, 8, 10 or 16.</param>
    public static string ConvertToString(long frontValue, int toBase, bool isUpper)
    {
        var digits = Convert.ToString(frontValue, toBase);
        return isUpper ? digits.ToUpperInvariant() : digits;
    }

    /// <summary>Replaces the placeholders {0}, {1} and so on.</summary>
    public static string StringFormat(string baseStr, object?[] args) => string.Format(baseStr, args);
}
