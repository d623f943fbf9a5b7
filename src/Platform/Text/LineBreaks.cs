namespace Platform;

/// <summary>Finds possible line breaks: after spaces and hyphens, and between most Chinese, Japanese and Korean characters.</summary>
internal static class LineBreaks
{
    private const string Spaces = " \t\u3000\u2000\u2001\u2002\u2003\u2004\u2005\u2006\u2008\u2009\u200a\u200b";

    private const string NeverFirstInLine =
        "!%),.:;?]}¢°’”‰′″℃、。々〉》」』】〕〗〞︰︱︳﹐﹑﹒﹔﹕﹖﹗﹚﹜﹞！），．：；？｜｝︴～·…—ー";

    private const string NeverLastInLine = "([{£¥‘“〈《「『【〔〖〝﹙﹛﹝（｛￡￥＄$";

    private const char FirstWideCharacter = '\u2e80';

    public static bool CanBreakBetween(char before, char after)
    {
        if (IsSpace(after))
            return false;
        if (IsSpace(before) || before == '-')
            return true;

        return (IsWide(before) || IsWide(after)) && !NeverFirstInLine.Contains(after) && !NeverLastInLine.Contains(before);
    }

    /// <summary>Whether the character may extend beyond the end of a line. The no-break space may not.</summary>
    public static bool IsSpace(char character) => Spaces.Contains(character);

    private static bool IsWide(char character) => character is >= FirstWideCharacter or '…' or '—';
}
