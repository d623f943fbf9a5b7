namespace WordFilter;

/// <summary>
/// Normalizes text: replaces look-alike characters, and traditional Chinese characters with simplified ones. There is a lookup table
/// for each combination of conversions.
/// </summary>
internal static class TextNormalizer
{
    private static readonly string?[]?[] s_replacementTables = new string?[]?[4];

    /// <summary>
    /// The single-character replacements of the table that was used last. They are stored together with the table so that other
    /// threads never combine them with a different table.
    /// </summary>
    private static volatile SingleCharacterReplacements? s_singleCharacterReplacements;

    /// <summary>Returns the replacement of every UTF-16 code unit; null for characters that stay the same.</summary>
    public static string?[] GetReplacementTable(bool useConvertNumber, bool useConvertChinese)
    {
        var index = (useConvertNumber ? 1 : 0) | (useConvertChinese ? 2 : 0);
        return Volatile.Read(ref s_replacementTables[index]) ?? BuildReplacementTable(index, useConvertNumber, useConvertChinese);
    }

    /// <summary>Writes the normalized text and returns its length, which is at most twice the original length.</summary>
    public static int Write(ReadOnlySpan<char> text, string?[] table, Span<char> destination)
    {
        var length = 0;
        var singles = GetSingleCharacterReplacements(table);
        foreach (var c in text)
        {
            // Nearly all replacements are a single character, and this table is small enough for the CPU's fast caches.
            var single = singles[c];
            if (single != 0)
            {
                destination[length++] = single;
                continue;
            }

            var replacement = table[c];
            if (replacement == null)
            {
                destination[length++] = c;
                continue;
            }

            foreach (var r in replacement)
                destination[length++] = r;
        }

        return length;
    }

    /// <summary>Writes the normalized text if it has the same length. Returns false if a character has a longer replacement.</summary>
    public static bool TryNormalizeKeepingLength(ReadOnlySpan<char> text, string?[] table, Span<char> destination)
    {
        var singles = GetSingleCharacterReplacements(table);
        destination = destination[..text.Length];
        for (var i = 0; i < text.Length; i++)
        {
            if ((destination[i] = singles[text[i]]) == 0)
                return false;
        }

        return true;
    }

    private static char[] GetSingleCharacterReplacements(string?[] table)
    {
        var singles = s_singleCharacterReplacements;
        return singles?.Table == table ? singles.Replacements : BuildSingleCharacterReplacements(table);
    }

    private static char[] BuildSingleCharacterReplacements(string?[] table)
    {
        var replacements = new char[table.Length];
        for (var c = 0; c < replacements.Length; c++)
            replacements[c] = table[c] switch { null => (char)c, [var one] => one, _ => '\0' };
        s_singleCharacterReplacements = new SingleCharacterReplacements(table, replacements);
        return replacements;
    }

    private static string?[] BuildReplacementTable(int index, bool useConvertNumber, bool useConvertChinese)
    {
        var table = new string?[char.MaxValue + 1];
        if (useConvertChinese)
            AddReplacements(table, T2SDict.Dict);

        // The number tables take precedence, so they are applied last.
        if (useConvertNumber)
        {
            AddReplacements(table, NumDict.DoubleDict);
            AddReplacements(table, NumDict.Dict);
        }

        Volatile.Write(ref s_replacementTables[index], table);
        return table;
    }

    private static void AddReplacements(string?[] table, Dictionary<char, string> replacements)
    {
        foreach (var (character, result) in replacements)
            table[character] = result;
    }

    /// <summary>The single-character replacements of a table; 0 for characters with a longer one.</summary>
    private sealed record SingleCharacterReplacements(string?[] Table, char[] Replacements);
}
