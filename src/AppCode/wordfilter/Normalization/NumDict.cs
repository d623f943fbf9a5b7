using System.Globalization;

namespace WordFilter;

/// <summary>Maps look-alike characters to Latin letters, digits and punctuation, and characters such as ⑩ to two-digit numbers.</summary>
internal static class NumDict
{
    private const string NonzeroDigits = "123456789";
    private const string LowercaseLetters = "abcdefghijklmnopqrstuvwxyz";

    /// <summary>Replacements that consist of one character.</summary>
    public static readonly Dictionary<char, string> Dict = BuildSingleCharacterReplacements();

    /// <summary>Replacements that are numbers from 10 to 50.</summary>
    public static readonly Dictionary<char, string> DoubleDict = BuildNumberReplacements();

    private static Dictionary<char, string> BuildSingleCharacterReplacements()
    {
        var dict = new Dictionary<char, string>();
        for (var c = '\uFF00'; c <= '\uFF5E'; c++)
            dict[c] = ((char)(c - 0xFEE0)).ToString();
        dict['\uFF07'] = "\"";

        // Players use the capital O as a zero more often than as a letter.
        AddCharacterRange(dict, 'A', LowercaseLetters);
        dict['O'] = "0";
        foreach (var first in "⒜Ⓐⓐ")
            AddCharacterRange(dict, first, LowercaseLetters);

        foreach (var zero in "⓪零º₀⓿○〇")
            dict.Add(zero, "0");
        foreach (var first in "₁①⑴⒈❶➀➊㈠⓵㊀")
            AddCharacterRange(dict, first, NonzeroDigits);
        AddReplacements(dict, "一二三四五六七八九", NonzeroDigits);
        AddReplacements(dict, "壹贰叁肆伍陆柒捌玖", NonzeroDigits);
        AddReplacements(dict, "¹²³⁴⁵⁶⁷⁸⁹", NonzeroDigits);
        AddReplacements(dict, "—貮参陸", "1236");
        AddReplacements(dict, "。点點", "...");
        dict.Add('\u3000', " ");
        return dict;
    }

    private static Dictionary<char, string> BuildNumberReplacements()
    {
        var dict = new Dictionary<char, string>();
        foreach (var ten in "㊉㈩➉➓❿")
            dict.Add(ten, "10");
        AddNumbers(dict, '⑩', 10, 20);
        AddNumbers(dict, '⑽', 10, 20);
        AddNumbers(dict, '⒑', 10, 20);
        AddNumbers(dict, '⓫', 11, 20);
        AddNumbers(dict, '㉑', 21, 35);
        AddNumbers(dict, '㊱', 36, 50);
        return dict;
    }

    private static void AddCharacterRange(Dictionary<char, string> dict, char firstCharacter, string replacements)
    {
        for (var i = 0; i < replacements.Length; i++)
            dict.Add((char)(firstCharacter + i), replacements[i].ToString());
    }

    private static void AddReplacements(Dictionary<char, string> dict, string characters, string replacements)
    {
        for (var i = 0; i < replacements.Length; i++)
            dict.Add(characters[i], replacements[i].ToString());
    }

    private static void AddNumbers(Dictionary<char, string> dict, char firstCharacter, int firstNumber, int lastNumber)
    {
        for (var number = firstNumber; number <= lastNumber; number++)
            dict.Add((char)(firstCharacter + number - firstNumber), number.ToString(CultureInfo.InvariantCulture));
    }
}
