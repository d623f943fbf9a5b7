using System.Buffers;
using System.Globalization;

namespace WordFilter;

/// <summary>
/// The older filter: a flat list of banned words, each with the phrases in which it is allowed. Main thread only.
/// </summary>
[LuaVisible]
public static partial class WordFilter
{
    private static readonly HashSet<char> s_bannedCharacters = [];
    private static readonly List<string> s_bannedWords = [];
    private static readonly Dictionary<string, string[]> s_allowedPhrases = [];

    /// <param name="table">The banned words.</param>
    /// <param name="whiteList">By banned word, the phrases in which it is allowed; none for no phrases.</param>
    public static void SetFilters(ILuaTable table, ILuaTable? whiteList)
    {
        s_bannedWords.Clear();
        s_bannedCharacters.Clear();
        foreach (var word in Texts(table))
        {
            if (word.Length == 1)
                s_bannedCharacters.Add(word[0]);
            else if (word.Length > 1)
                s_bannedWords.Add(word);
        }

        s_allowedPhrases.Clear();
        foreach (var (word, value) in whiteList?.Pairs() ?? [])
        {
            if (value is not ILuaTable phrases)
                throw new ArgumentException($"The phrases of '{word}' are no table.");

            using (phrases)
                s_allowedPhrases[Text(word)] = Texts(phrases);
        }
    }

    /// <summary>The first banned word or character of a message, or none.</summary>
    public static string? IsFilter(string message) => IsFilter(message, null);

    /// <param name="extraWhiteListArray">Banned words that are allowed in this call.</param>
    public static string? IsFilter(string message, string[]? extraWhiteListArray)
    {
        ArgumentNullException.ThrowIfNull(message);
        for (var i = 0; i < message.Length; i++)
        {
            if (IsBanned(message, i, extraWhiteListArray))
                return message[i].ToString();
        }

        var buffer = ArrayPool<char>.Shared.Rent(message.Length * 2);
        try
        {
            var length = NormalForm.Write(message.AsSpan().Trim(), NormalForm.Table(true, UsesChinese()), buffer);
            return FindWord(buffer.AsSpan(0, length), extraWhiteListArray);
        }
        finally
        {
            ArrayPool<char>.Shared.Return(buffer);
        }
    }

    public static string ToNormalString(string message, LanguageDefine.LanguageType languageType)
    {
        ArgumentNullException.ThrowIfNull(message);
        return FWFilter.ToNormalString(message.Trim(), true, languageType == LanguageDefine.LanguageType.CHN)!;
    }

    private static string? FindWord(ReadOnlySpan<char> text, string[]? extraWhiteList)
    {
        foreach (var word in s_bannedWords)
        {
            var at = text.IndexOf(word);
            if (at < 0 || IsListed(extraWhiteList, word))
                continue;

            while (at >= 0)
            {
                var end = EndOfPhrase(text, at, word);
                if (end < 0)
                    return word;

                var next = text[end..].IndexOf(word);
                at = next < 0 ? -1 : end + next;
            }
        }

        return null;
    }

    /// <summary>Whether a character is banned by itself where it stands.</summary>
    private static bool IsBanned(string message, int at, string[]? extraWhiteList)
    {
        if (!s_bannedCharacters.Contains(message[at]))
            return false;

        var word = message.AsSpan(at, 1);
        return !IsListed(extraWhiteList, word) && EndOfPhrase(message, at, word) < 0;
    }

    /// <summary>The end of the allowed phrase that covers a banned word of a text; below 0 when none does.</summary>
    private static int EndOfPhrase(ReadOnlySpan<char> text, int at, ReadOnlySpan<char> word)
    {
        if (!s_allowedPhrases.GetAlternateLookup<ReadOnlySpan<char>>().TryGetValue(word, out var phrases))
            return -1;

        foreach (var phrase in phrases)
        {
            var offset = phrase.AsSpan().IndexOf(word);
            if (offset >= 0 && offset <= at && text[(at - offset)..].StartsWith(phrase))
                return at - offset + phrase.Length;
        }

        return -1;
    }

    private static bool IsListed(string[]? words, ReadOnlySpan<char> word)
    {
        foreach (var listed in words ?? [])
        {
            if (word.SequenceEqual(listed))
                return true;
        }

        return false;
    }

    private static bool UsesChinese() => LanguageDefine.instance.language == LanguageDefine.LanguageType.CHN;

    private static string[] Texts(ILuaTable table) => Array.ConvertAll(table.ToArray(), Text);

    private static string Text(object? value) => Convert.ToString(value, CultureInfo.InvariantCulture) ?? "";
}
