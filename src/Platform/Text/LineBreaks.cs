namespace Platform;

/// <summary>Finds possible line breaks: after spaces and hyphens, and between most Chinese, Japanese and Korean characters.</summary>
internal static class LineBreaks
{
    private const string Spaces = " \t\u3000\u2000\u2001\u2002\u2003\u2004\u2005\u2006\u2008\u2009\u200a\u200b";

    private const string NeverFirstInLine =
        "!%),.:;?]}¢°’”‰′″℃、。々〉》」』】〕〗〞︰︱︳﹐﹑﹒﹔﹕﹖﹗﹚﹜﹞！），．：；？｜｝︴～·…—ー";

    private const string NeverLastInLine = "([{£¥‘“〈《「『【〔〖〝﹙﹛﹝（｛￡￥＄$";

    private const char FirstWideCharacter = '\u2e80';

    /// <summary>The traits of all characters, in a table for speed, since every character of new text is checked.</summary>
    private static readonly CharacterTraits[] s_characterTraits = CreateTraits();

    public static bool CanBreakBetween(char before, char after)
    {
        var (left, right) = (s_characterTraits[before], s_characterTraits[after]);
        if ((right & CharacterTraits.Space) != 0)
            return false;
        if ((left & CharacterTraits.Space) != 0 || before == '-')
            return true;
        return ((left | right) & CharacterTraits.Wide) != 0
            && (right & CharacterTraits.NeverFirst) == 0 && (left & CharacterTraits.NeverLast) == 0;
    }

    /// <summary>Whether the character may extend beyond the end of a line. The no-break space may not.</summary>
    public static bool IsSpace(char character) => (s_characterTraits[character] & CharacterTraits.Space) != 0;

    private static CharacterTraits[] CreateTraits()
    {
        var traits = new CharacterTraits[char.MaxValue + 1];
        traits.AsSpan(FirstWideCharacter).Fill(CharacterTraits.Wide);
        Add("…—", CharacterTraits.Wide);
        Add(Spaces, CharacterTraits.Space);
        Add(NeverFirstInLine, CharacterTraits.NeverFirst);
        Add(NeverLastInLine, CharacterTraits.NeverLast);
        return traits;

        void Add(string characters, CharacterTraits trait)
        {
            foreach (var character in characters)
                traits[character] |= trait;
        }
    }

    [Flags]
    private enum CharacterTraits : byte
    {
        None = 0,
        Space = 1,
        Wide = 2,
        NeverFirst = 4,
        NeverLast = 8,
    }
}
