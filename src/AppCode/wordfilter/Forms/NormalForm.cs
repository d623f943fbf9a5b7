namespace WordFilter;

/// <summary>Brings look-alike characters to one form: a flat table for each choice of conversions.</summary>
internal static class NormalForm
{
    private static readonly string?[]?[] s_tables = new string?[]?[4];

    /// <summary>Of the table that was used last. One reference, so that other threads see all of it or nothing.</summary>
    private static volatile Singles? s_singles;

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
        var singles = FindSingles(table);
        foreach (var c in text)
        {
            // Nearly all characters have a form of one character, and this table is small enough for the fast caches.
            var single = singles[c];
            if (single != 0)
            {
                form[length++] = single;
                continue;
            }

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

    /// <summary>Writes the form of a text when each character stands for one.</summary>
    public static bool TryWriteSame(ReadOnlySpan<char> text, string?[] table, Span<char> form)
    {
        var singles = FindSingles(table);
        form = form[..text.Length];
        for (var i = 0; i < text.Length; i++)
        {
            if ((form[i] = singles[text[i]]) == 0)
                return false;
        }

        return true;
    }

    private static char[] FindSingles(string?[] table)
    {
        var singles = s_singles;
        return singles?.Table == table ? singles.Forms : BuildSingles(table);
    }

    private static char[] BuildSingles(string?[] table)
    {
        var forms = new char[table.Length];
        for (var c = 0; c < forms.Length; c++)
            forms[c] = table[c] switch { null => (char)c, [var one] => one, _ => '\0' };
        s_singles = new Singles(table, forms);
        return forms;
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

    /// <summary>The forms that have one character; 0 for the others.</summary>
    private sealed record Singles(string?[] Table, char[] Forms);
}
