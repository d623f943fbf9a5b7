using System.Globalization;

namespace WordFilter;

/// <summary>Maps look-alike characters to Latin letters, digits and punctuation, and characters such as ⑩ to two-digit numbers.</summary>
internal static class NumDict
{
    private const string Digits = "123456789";
    private const string SmallLetters = "abcdefghijklmnopqrstuvwxyz";

    /// <summary>Replacements that consist of one character.</summary>
    public static readonly Dictionary<char, string> Dict = BuildSingles();

    /// <summary>Replacements that are numbers from 10 to 50.</summary>
    public static readonly Dictionary<char, string> DoubleDict = BuildDoubles();

    private static Dictionary<char, string> BuildSingles()
    {
        var dict = new Dictionary<char, string>();
        for (var c = '\uFF00'; c <= '\uFF5E'; c++)
            dict[c] = ((char)(c - 0xFEE0)).ToString();
        dict['\uFF07'] = "\"";

        // Players use the capital O as a zero more often than as a letter.
        AddRun(dict, 'A', SmallLetters);
        dict['O'] = "0";
        foreach (var first in "⒜Ⓐⓐ")
            AddRun(dict, first, SmallLetters);

        foreach (var zero in "⓪零º₀⓿○〇")
            dict.Add(zero, "0");
        foreach (var first in "₁①⑴⒈❶➀➊㈠⓵㊀")
            AddRun(dict, first, Digits);
        AddEach(dict, "一二三四五六七八九", Digits);
        AddEach(dict, "壹贰叁肆伍陆柒捌玖", Digits);
        AddEach(dict, "¹²³⁴⁵⁶⁷⁸⁹", Digits);
        AddEach(dict, "—貮参陸", "1236");
        AddEach(dict, "。点點", "...");
        dict.Add('\u3000', " ");
        return dict;
    }

    private static Dictionary<char, string> BuildDoubles()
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

    /// <summary>Maps consecutive characters, starting at the given one.</summary>
    private static void AddRun(Dictionary<char, string> dict, char first, string replacements)
    {
        for (var i = 0; i < replacements.Length; i++)
            dict.Add((char)(first + i), replacements[i].ToString());
    }

    private static void AddEach(Dictionary<char, string> dict, string characters, string replacements)
    {
        for (var i = 0; i < replacements.Length; i++)
            dict.Add(characters[i], replacements[i].ToString());
    }

    private static void AddNumbers(Dictionary<char, string> dict, char first, int from, int to)
    {
        for (var number = from; number <= to; number++)
            dict.Add((char)(first + number - from), number.ToString(CultureInfo.InvariantCulture));
    }
}
