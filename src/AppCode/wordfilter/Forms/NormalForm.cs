namespace WordFilter;

/// <summary>Brings look-alike characters to one form: a flat table for each choice of conversions.</summary>
internal static class NormalForm
{
    private static readonly string?[]?[] s_tables = new string?[]?[4];

    /// <summary>The replacement of every UTF-16 code unit; none where a character stands for itself.</summary>
    public static string?[] Table(bool useConvertNumber, bool useConvertChinese)
    {
        var choice = (useConvertNumber ? 1 : 0) | (useConvertChinese ? 2 : 0);
        return Volatile.Read(ref s_tables[choice]) ?? Build(choice, useConvertNumber, useConvertChinese);
    }

    /// <summary>Writes the form of a text and returns its length, at most twice that of the text.</summary>
    public static int Write(ReadOnlySpan<char> text, string?[] table, Span<char> form)
    {
        var length = 0;
        foreach (var c in text)
        {
            var replacement = table[c];
            if (replacement == null)
            {
                form[length++] = c;
                continue;
            }

            foreach (var r in replacement)
                form[length++] = r;
        }

        return length;
    }

    private static string?[] Build(int choice, bool useConvertNumber, bool useConvertChinese)
    {
        var table = new string?[char.MaxValue + 1];
        if (useConvertChinese)
            Fill(table, T2SDict.Dict);

        // The number tables come last because they win where both know a character.
        if (useConvertNumber)
        {
            Fill(table, NumDict.DoubleDict);
            Fill(table, NumDict.Dict);
        }

        Volatile.Write(ref s_tables[choice], table);
        return table;
    }

    private static void Fill(string?[] table, Dictionary<char, string> dict)
    {
        foreach (var (character, form) in dict)
            table[character] = form;
    }
}
