namespace Platform;

/// <summary>Finds possible line breaks: after spaces and hyphens, and between most Chinese, Japanese and Korean characters.</summary>
internal static class LineBreaks
{
    private const string Spaces = " \t\u3000\u2000\u2001\u2002\u2003\u2004\u2005\u2006\u2008\u2009\u200a\u200b";

    private const string NeverFirst =
        "!%),.:;?]}¢°’”‰′″℃、。々〉》」』】〕〗〞︰︱︳﹐﹑﹒﹔﹕﹖﹗﹚﹜﹞！），．：；？｜｝︴～·…—ー";

    private const string NeverLast = "([{£¥‘“〈《「『【〔〖〝﹙﹛﹝（｛￡￥＄$";

    private const char FirstWideCharacter = '\u2e80';

    /// <summary>Lookup table by character, since every character of new text is checked.</summary>
    private static readonly Traits[] s_traits = CreateTraits();

    public static bool IsAllowed(char before, char after)
    {
        var (left, right) = (s_traits[before], s_traits[after]);
        if ((right & Traits.Space) != 0)
            return false;
        if ((left & Traits.Space) != 0 || before == '-')
            return true;
        return ((left | right) & Traits.Wide) != 0 && (right & Traits.NeverFirst) == 0 && (left & Traits.NeverLast) == 0;
    }

    /// <summary>Whether the character may extend beyond the end of a line. The no-break space may not.</summary>
    public static bool IsSpace(char character) => (s_traits[character] & Traits.Space) != 0;

    private static Traits[] CreateTraits()
    {
        var traits = new Traits[char.MaxValue + 1];
        traits.AsSpan(FirstWideCharacter).Fill(Traits.Wide);
        Add("…—", Traits.Wide);
        Add(Spaces, Traits.Space);
        Add(NeverFirst, Traits.NeverFirst);
        Add(NeverLast, Traits.NeverLast);
        return traits;

        void Add(string characters, Traits trait)
        {
            foreach (var character in characters)
                traits[character] |= trait;
        }
    }

    [Flags]
    private enum Traits : byte
    {
        None = 0,
        Space = 1,
        Wide = 2,
        NeverFirst = 4,
        NeverLast = 8,
    }
}
