/// <summary>Cleans a string with "#" codes before it is parsed. Works in place and in linear time.</summary>
internal static class HashMarkupCleaner
{
    /// <summary>
    /// Removes tags and empty badges, replaces "#r" with a line break, and shortens runs of "#" to two. Returns the new length.
    /// </summary>
    public static int Clean(Span<char> text)
    {
        text = text[..Remove(text, "<", ">")];
        if (!text.Contains('#'))
            return text.Length;

        text = text[..ReplaceLineBreaks(text)];
        text = text[..ShortenRuns(text)];
        text = text[..Remove(text, "#g0", "#n")];
        return Remove(text, "#g#n", "");
    }

    /// <summary>Removes everything between two delimiters in the same line, including the delimiters.</summary>
    private static int Remove(Span<char> text, string begin, string end)
    {
        if (text.IndexOf(begin) < 0)
            return text.Length;

        var written = 0;
        for (var rest = text; !rest.IsEmpty;)
        {
            var line = rest[..(rest.IndexOf('\n') is >= 0 and var feed ? feed + 1 : rest.Length)];
            rest = rest[line.Length..];
            while (true)
            {
                var first = line.IndexOf(begin);
                var length = first < 0 ? -1 : line[(first + begin.Length)..].IndexOf(end);

                // If an opening delimiter isn't closed in this line, later ones aren't, either.
                if (length < 0)
                    break;

                Append(line[..first], text, ref written);
                line = line[(first + begin.Length + length + end.Length)..];
            }

            Append(line, text, ref written);
        }

        return written;
    }

    private static void Append(ReadOnlySpan<char> part, Span<char> text, ref int length)
    {
        part.CopyTo(text[length..]);
        length += part.Length;
    }

    private static int ReplaceLineBreaks(Span<char> text)
    {
        var written = 0;
        for (var i = 0; i < text.Length; i++)
        {
            var isBreak = text[i] == '#' && i + 1 < text.Length && text[i + 1] == 'r';
            text[written++] = isBreak ? '\n' : text[i];
            if (isBreak)
                i++;
        }

        return written;
    }

    private static int ShortenRuns(Span<char> text)
    {
        var written = 0;
        var run = 0;
        foreach (var character in text)
        {
            run = character == '#' ? run + 1 : 0;
            if (run <= 2)
                text[written++] = character;
        }

        return written;
    }
}
