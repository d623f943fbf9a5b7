using System.Text;

namespace WordFilter;

public static partial class WordFilter
{
    private const int Kept = 0;
    private const int Replaced = -1;

    // Reused by every call: chat lines are masked all the time.
    private static readonly StringBuilder s_output = new();
    private static char[] s_text = new char[256];

    /// <summary>For each character of the message: kept, replaced, or the number of the hit that masks it.</summary>
    private static int[] s_marks = new int[128];

    /// <summary>For each character of the searched text, the place of the typed one.</summary>
    private static int[] s_typedIndices = new int[256];

    /// <summary>Masks each banned character and each banned word with one placeholder; the rest stays as typed.</summary>
    /// <param name="placeholder">Its first character is used.</param>
    public static string ReplaceFilter(string message, string placeholder) => ReplaceFilter(message, placeholder, null);

    /// <param name="extraWhiteListArray">Banned words that are allowed in this call.</param>
    public static string ReplaceFilter(string message, string placeholder, string[]? extraWhiteListArray)
    {
        ArgumentNullException.ThrowIfNull(message);
        ArgumentException.ThrowIfNullOrEmpty(placeholder);
        var text = WriteText(message, placeholder[0], extraWhiteListArray);
        var hits = 0;
        foreach (var word in s_bannedWords)
        {
            if (text.IndexOf(word) >= 0 && !IsListed(extraWhiteListArray, word))
                hits = MarkHits(text, word, placeholder[0], hits);
        }

        return Mask(message, placeholder[0]);
    }

    /// <summary>Writes the text in which words are searched, with banned characters replaced, and its marks.</summary>
    private static Span<char> WriteText(string message, char placeholder, string[]? extraWhiteList)
    {
        if (s_marks.Length < message.Length)
        {
            s_marks = new int[message.Length * 2];
            s_typedIndices = new int[message.Length * 4];
            s_text = new char[message.Length * 4];
        }

        var forms = NormalForm.Table(true, UsesChinese());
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
                length += NormalForm.Write(message.AsSpan(i, 1), forms, s_text.AsSpan(length));

            s_typedIndices.AsSpan(start, length - start).Fill(i);
        }

        return s_text.AsSpan(0, length);
    }

    /// <summary>Marks the places of a word that no phrase covers, and returns the number of hits so far.</summary>
    private static int MarkHits(Span<char> text, string word, char placeholder, int hits)
    {
        for (var at = text.IndexOf(word); at >= 0; at = IndexOf(text, word, at + word.Length))
        {
            if (EndOfPhrase(text, at, word) >= 0)
                continue;

            hits++;
            for (var i = at; i < at + word.Length; i++)
                s_marks[s_typedIndices[i]] = hits;
        }

        // Later words must not match across this one, whether it was allowed or not.
        for (var at = text.IndexOf(word); at >= 0; at = IndexOf(text, word, at + word.Length))
            text.Slice(at, word.Length).Fill(placeholder);
        return hits;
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
