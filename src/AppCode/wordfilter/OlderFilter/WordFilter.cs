using System.Buffers;
using System.Globalization;
using System.Text;
using System.Text.Json;

namespace WordFilter;

/// <summary>
/// The older text filter. It uses a list of banned words and, for each word, the phrases in which it is allowed. Main thread only.
/// </summary>
[LuaVisible]
public static class WordFilter
{
    private const int NoMatch = 0;
    private const int BannedCharacter = -1;

    private static readonly HashSet<char> s_bannedCharacters = [];
    private static readonly List<string> s_bannedWords = [];
    private static readonly Dictionary<string, string[]> s_allowedPhrases = [];
    private static FilterPattern[] s_fakeRegexes = [];

    // Reused by every call, because chat messages are masked frequently.
    private static readonly StringBuilder s_maskedMessage = new();

    private static char[] s_normalizedText = new char[256];

    /// <summary>For each character of the message, the number of the match that masks it, or one of the constants above.</summary>
    private static int[] s_matchNumbers = new int[128];

    /// <summary>Maps characters of the normalized text to their index in the message.</summary>
    private static int[] s_originalIndices = new int[256];

    /// <param name="table">The banned words.</param>
    /// <param name="whiteList">Maps banned words to the phrases in which they are allowed; null if there are none.</param>
    public static void SetFilters(ILuaTable table, ILuaTable? whiteList)
    {
        s_bannedWords.Clear();
        s_bannedCharacters.Clear();
        foreach (var word in ToStrings(table))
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
                throw new ArgumentException($"The phrases of '{word}' are not a table.");

            using (phrases)
                s_allowedPhrases[ToInvariantString(word)] = ToStrings(phrases);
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
            if (IsCharacterBanned(message, i, extraWhiteListArray))
                return message[i].ToString();
        }

        var buffer = ArrayPool<char>.Shared.Rent(message.Length * 2);
        try
        {
            var length = TextNormalizer.Write(
                message.AsSpan().Trim(), TextNormalizer.GetReplacementTable(true, IsLanguageChinese()), buffer);
            return FindBannedWord(buffer.AsSpan(0, length), extraWhiteListArray);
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

    /// <summary>Downloads the patterns for <see cref="IsFakePass"/>. If any of them is invalid, the old patterns remain.</summary>
    public static void RefreshFakeRegexes(string url) => RequestUrlHelper.Instance.CoriutineRequestUrl(
        url, false, static text => s_fakeRegexes = ParseFakeRegexes(text) ?? s_fakeRegexes, null, null, null, null);

    /// <summary>Whether any of the downloaded patterns matches a part of the message.</summary>
    public static bool IsFakePass(string message)
    {
        foreach (var regex in s_fakeRegexes)
        {
            if (regex.FindMatch(message) != null)
                return true;
        }

        return false;
    }

    /// <summary>Replaces each banned character and each banned word with a single placeholder.</summary>
    /// <param name="placeholder">Only the first character is used.</param>
    public static string ReplaceFilter(string message, string placeholder) => ReplaceFilter(message, placeholder, null);

    /// <param name="extraWhiteListArray">Banned words that are allowed in this call only.</param>
    public static string ReplaceFilter(string message, string placeholder, string[]? extraWhiteListArray)
    {
        ArgumentNullException.ThrowIfNull(message);
        ArgumentException.ThrowIfNullOrEmpty(placeholder);
        var text = PrepareSearchText(message, placeholder[0], extraWhiteListArray);
        var matches = 0;
        foreach (var word in s_bannedWords)
        {
            if (text.IndexOf(word) >= 0 && !ContainsWord(extraWhiteListArray, word))
                matches = MarkMatches(text, word, placeholder[0], matches);
        }

        return MaskMatches(message, placeholder[0]);
    }

    /// <summary>Parses patterns in exactly this notation: [{"reg":"\/abc\/u"}]. Returns null if any of them is invalid.</summary>
    internal static FilterPattern[]? ParseFakeRegexes(string text)
    {
        text = text.Replace("""
            "reg":"\/
            """, """
            "reg":"
            """).Replace("""
            \/u"}
            """, """
            "}
            """);
        try
        {
            using var json = JsonDocument.Parse(text);
            return [.. json.RootElement.EnumerateArray().Select(static row => new FilterPattern(row.GetProperty("reg").GetString()!))];
        }
        catch (Exception exception) when (exception is
            JsonException or InvalidOperationException or KeyNotFoundException or ArgumentException)
        {
            return null;
        }
    }

    private static string? FindBannedWord(ReadOnlySpan<char> text, string[]? extraWhiteList)
    {
        foreach (var word in s_bannedWords)
        {
            var index = text.IndexOf(word);
            if (index < 0 || ContainsWord(extraWhiteList, word))
                continue;

            while (index >= 0)
            {
                var end = FindAllowedPhraseEnd(text, index, word);
                if (end < 0)
                    return word;

                var next = text[end..].IndexOf(word);
                index = next < 0 ? -1 : end + next;
            }
        }

        return null;
    }

    /// <summary>Whether the character at an index is banned on its own and not part of an allowed phrase.</summary>
    private static bool IsCharacterBanned(string message, int index, string[]? extraWhiteList)
    {
        if (!s_bannedCharacters.Contains(message[index]))
            return false;

        var word = message.AsSpan(index, 1);
        return !ContainsWord(extraWhiteList, word) && FindAllowedPhraseEnd(message, index, word) < 0;
    }

    /// <summary>Returns the end of the allowed phrase that contains a banned word; -1 if there is none.</summary>
    private static int FindAllowedPhraseEnd(ReadOnlySpan<char> text, int index, ReadOnlySpan<char> word)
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

    private static bool ContainsWord(string[]? words, ReadOnlySpan<char> word)
    {
        foreach (var listed in words ?? [])
        {
            if (word.SequenceEqual(listed))
                return true;
        }

        return false;
    }

    private static bool IsLanguageChinese() => LanguageDefine.instance.language == LanguageDefine.LanguageType.CHN;

    private static string[] ToStrings(ILuaTable table) => Array.ConvertAll(table.ToArray(), ToInvariantString);

    private static string ToInvariantString(object? value) => Convert.ToString(value, CultureInfo.InvariantCulture) ?? "";

    /// <summary>Writes the normalized text to search, with placeholders for banned characters, and initializes the match numbers.</summary>
    private static Span<char> PrepareSearchText(string message, char placeholder, string[]? extraWhiteList)
    {
        if (s_matchNumbers.Length < message.Length)
        {
            s_matchNumbers = new int[message.Length * 2];
            s_originalIndices = new int[message.Length * 4];
            s_normalizedText = new char[message.Length * 4];
        }

        var replacements = TextNormalizer.GetReplacementTable(true, IsLanguageChinese());
        var length = 0;
        for (var i = 0; i < message.Length; i++)
        {
            var isBanned = IsCharacterBanned(message, i, extraWhiteList);
            s_matchNumbers[i] = isBanned ? BannedCharacter : NoMatch;
            var start = length;
            if (isBanned)
                s_normalizedText[length++] = placeholder;
            else if (s_bannedCharacters.Contains(message[i]) || ContainsWord(extraWhiteList, message.AsSpan(i, 1)))
                s_normalizedText[length++] = message[i];
            else
                length += TextNormalizer.Write(message.AsSpan(i, 1), replacements, s_normalizedText.AsSpan(length));

            s_originalIndices.AsSpan(start, length - start).Fill(i);
        }

        return s_normalizedText.AsSpan(0, length);
    }

    /// <summary>Numbers all occurrences of a word outside of allowed phrases. Returns the total number of matches so far.</summary>
    private static int MarkMatches(Span<char> text, string word, char placeholder, int matchCount)
    {
        for (var index = text.IndexOf(word); index >= 0; index = IndexOf(text, word, index + word.Length))
        {
            if (FindAllowedPhraseEnd(text, index, word) >= 0)
                continue;

            matchCount++;
            for (var i = index; i < index + word.Length; i++)
                s_matchNumbers[s_originalIndices[i]] = matchCount;
        }

        // Overwrite the word, even if it is allowed, so that later words don't match across it.
        for (var index = text.IndexOf(word); index >= 0; index = IndexOf(text, word, index + word.Length))
            text.Slice(index, word.Length).Fill(placeholder);
        return matchCount;
    }

    private static string MaskMatches(string message, char placeholder)
    {
        s_maskedMessage.Clear();
        for (var i = 0; i < message.Length; i++)
        {
            var number = s_matchNumbers[i];
            if (number == NoMatch)
                s_maskedMessage.Append(message[i]);
            else if (number == BannedCharacter || i == 0 || s_matchNumbers[i - 1] != number)
                s_maskedMessage.Append(placeholder);
        }

        return s_maskedMessage.ToString();
    }

    private static int IndexOf(ReadOnlySpan<char> text, string word, int startIndex)
    {
        var offset = text[startIndex..].IndexOf(word);
        return offset < 0 ? -1 : startIndex + offset;
    }
}
