/// <summary>Cleans a string with "#" codes before it is parsed. Works in place and in linear time.</summary>
internal static class RichTextMarkupCleaner
{
    /// <summary>
    /// Removes tags and empty badges, replaces "#r" with a line break, and shortens runs of "#" to two. Returns the new length.
    /// </summary>
    public static int Clean(Span<char> text)
    {
        text = text[..RemoveDelimited(text, "<", ">")];
        if (!text.Contains('#'))
            return text.Length;

        text = text[..ReplaceLineBreakCodes(text)];
        text = text[..ShortenHashSignRuns(text)];
        text = text[..RemoveDelimited(text, "#g0", "#n")];
        return RemoveDelimited(text, "#g#n", "");
    }

    /// <summary>Removes everything between two delimiters in the same line, including the delimiters.</summary>
    private static int RemoveDelimited(Span<char> text, string openingDelimiter, string closingDelimiter)
    {
        if (text.IndexOf(openingDelimiter) < 0)
            return text.Length;

        var written = 0;
        for (var rest = text; !rest.IsEmpty;)
        {
            var line = rest[..(rest.IndexOf('\n') is >= 0 and var feed ? feed + 1 : rest.Length)];
            rest = rest[line.Length..];
            while (true)
            {
                var first = line.IndexOf(openingDelimiter);
                var length = first < 0 ? -1 : line[(first + openingDelimiter.Length)..].IndexOf(closingDelimiter);

                // If an opening delimiter isn't closed in this line, later ones aren't, either.
                if (length < 0)
                    break;

                Append(line[..first], text, ref written);
                line = line[(first + openingDelimiter.Length + length + closingDelimiter.Length)..];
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

    private static int ReplaceLineBreakCodes(Span<char> text)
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

    private static int ShortenHashSignRuns(Span<char> text)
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
