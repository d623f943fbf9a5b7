using System.Buffers;
using System.Globalization;

namespace WordFilter;

/// <summary>
/// The older text filter. It uses a list of banned words and, for each word, the phrases in which it is allowed. Main thread only.
/// </summary>
[LuaVisible]
public static partial class WordFilter
{
    private static readonly HashSet<char> s_bannedCharacters = [];
    private static readonly List<string> s_bannedWords = [];
    private static readonly Dictionary<string, string[]> s_allowedPhrases = [];

    /// <param name="table">The banned words.</param>
    /// <param name="whiteList">Maps banned words to the phrases in which they are allowed; null if there are none.</param>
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

    /// <summary>Returns the first banned character or word in a message; null if there is none.</summary>
    public static string? IsFilter(string message) => IsFilter(message, null);

    /// <param name="extraWhiteListArray">Banned words that are allowed in this call only.</param>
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
            var index = text.IndexOf(word);
            if (index < 0 || IsListed(extraWhiteList, word))
                continue;

            while (index >= 0)
            {
                var end = EndOfPhrase(text, index, word);
                if (end < 0)
                    return word;

                var next = text[end..].IndexOf(word);
                index = next < 0 ? -1 : end + next;
            }
        }

        return null;
    }

    /// <summary>Whether the character at an index is banned on its own and not part of an allowed phrase.</summary>
    private static bool IsBanned(string message, int index, string[]? extraWhiteList)
    {
        if (!s_bannedCharacters.Contains(message[index]))
            return false;

        var word = message.AsSpan(index, 1);
        return !IsListed(extraWhiteList, word) && EndOfPhrase(message, index, word) < 0;
    }

    /// <summary>Returns the end of the allowed phrase that contains a banned word; -1 if there is none.</summary>
    private static int EndOfPhrase(ReadOnlySpan<char> text, int index, ReadOnlySpan<char> word)
    {
        if (!s_allowedPhrases.GetAlternateLookup<ReadOnlySpan<char>>().TryGetValue(word, out var phrases))
            return -1;

        foreach (var phrase in phrases)
        {
            var offset = phrase.AsSpan().IndexOf(word);
            if (offset >= 0 && offset <= index && text[(index - offset)..].StartsWith(phrase))
                return index - offset + phrase.Length;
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
