using System.Text;

namespace WordFilter;

public static partial class WordFilter
{
    private const int Kept = 0;
    private const int Replaced = -1;

    // Reused by every call, because chat messages are masked frequently.
    private static readonly StringBuilder s_output = new();
    private static char[] s_text = new char[256];

    /// <summary>For each character of the message, the number of the match that masks it, or one of the constants above.</summary>
    private static int[] s_marks = new int[128];

    /// <summary>Maps characters of the normalized text to their index in the message.</summary>
    private static int[] s_typedIndices = new int[256];

    /// <summary>Replaces each banned character and each banned word with a single placeholder.</summary>
    /// <param name="placeholder">Only the first character is used.</param>
    public static string ReplaceFilter(string message, string placeholder) => ReplaceFilter(message, placeholder, null);

    /// <param name="extraWhiteListArray">Banned words that are allowed in this call only.</param>
    public static string ReplaceFilter(string message, string placeholder, string[]? extraWhiteListArray)
    {
        ArgumentNullException.ThrowIfNull(message);
        ArgumentException.ThrowIfNullOrEmpty(placeholder);
        var text = WriteText(message, placeholder[0], extraWhiteListArray);
        var matches = 0;
        foreach (var word in s_bannedWords)
        {
            if (text.IndexOf(word) >= 0 && !IsListed(extraWhiteListArray, word))
                matches = MarkMatches(text, word, placeholder[0], matches);
        }

        return Mask(message, placeholder[0]);
    }

    /// <summary>Writes the normalized text to search, with placeholders for banned characters, and initializes the marks.</summary>
    private static Span<char> WriteText(string message, char placeholder, string[]? extraWhiteList)
    {
        if (s_marks.Length < message.Length)
        {
            s_marks = new int[message.Length * 2];
            s_typedIndices = new int[message.Length * 4];
            s_text = new char[message.Length * 4];
        }

        var replacements = NormalForm.Table(true, UsesChinese());
        var length = 0;
        for (var i = 0; i < message.Length; i++)
        {
            var isBanned = IsBanned(message, i, extraWhiteList);
            s_marks[i] = isBanned ? Replaced : Kept;
            var start = length;
            if (isBanned)
                s_text[length++] = placeholder;
            else if (s_bannedCharacters.Contains(message[i]) || IsListed(extraWhiteList, message.AsSpan(i, 1)))
                s_text[length++] = message[i];
            else
                length += NormalForm.Write(message.AsSpan(i, 1), replacements, s_text.AsSpan(length));

            s_typedIndices.AsSpan(start, length - start).Fill(i);
        }

        return s_text.AsSpan(0, length);
    }

    /// <summary>Marks all occurrences of a word outside of allowed phrases. Returns the total number of matches so far.</summary>
    private static int MarkMatches(Span<char> text, string word, char placeholder, int matches)
    {
        for (var index = text.IndexOf(word); index >= 0; index = IndexOf(text, word, index + word.Length))
        {
            if (EndOfPhrase(text, index, word) >= 0)
                continue;

            matches++;
            for (var i = index; i < index + word.Length; i++)
                s_marks[s_typedIndices[i]] = matches;
        }

        // Overwrite the word, even if it is allowed, so that later words don't match across it.
        for (var index = text.IndexOf(word); index >= 0; index = IndexOf(text, word, index + word.Length))
            text.Slice(index, word.Length).Fill(placeholder);
        return matches;
    }

    private static string Mask(string message, char placeholder)
    {
        s_output.Clear();
        for (var i = 0; i < message.Length; i++)
        {
            var mark = s_marks[i];
            if (mark == Kept)
                s_output.Append(message[i]);
            else if (mark == Replaced || i == 0 || s_marks[i - 1] != mark)
                s_output.Append(placeholder);
        }

        return s_output.ToString();
    }

    private static int IndexOf(ReadOnlySpan<char> text, string word, int from)
    {
        var offset = text[from..].IndexOf(word);
        return offset < 0 ? -1 : from + offset;
    }
}
