using static HashMarks;

// Ends a text that was cut off with dots.
public sealed partial class RichText
{
    /// <summary>Shortens the shown text when it doesn't fit; true when it must be laid out again.</summary>
    private bool RefreshEllipsis()
    {
        var count = _characterCount;
        if (!autoEllipsis || count >= _shownText.Length)
            return false;

        var length = FindCut(count, out var last);
        while (last > ROOT_ID && !HasLetterBefore(length, _marks[last]))
            last--;
        if (last <= ROOT_ID || length >= _shownText.Length)
            return false;

        var dots = Math.Min(length - 1, _marks[last].endIndex);

        // A character of two code units goes as a whole.
        var kept = dots > 0 && char.IsSurrogatePair(_shownText[dots - 1], _shownText[dots]) ? dots - 1 : dots;
        Show(string.Concat(_shownText.AsSpan(0, kept), "…", _shownText.AsSpan(dots + 1, length - dots - 1)));
        return true;
    }

    /// <summary>Whether dots can take the place of one of the mark's letters; an unknown code gives a run without any.</summary>
    private static bool HasLetterBefore(int length, MarkItem mark) =>
        mark.markType == MARK_NORMAL && !mark.value.IsEmpty && mark.startIndex < length;

    /// <summary>How much of the text stays when this many characters fit, and the last mark that stays.</summary>
    private int FindCut(int count, out int last)
    {
        last = 1;
        while (last < _marks.Count && _marks[last].endIndex < count)
            last++;

        if (last == _marks.Count)
            return _marks[--last].endIndex;

        var mark = _marks[last];
        if (mark.markType == MARK_NORMAL && mark.startIndex < count)
            return count;

        last = Math.Max(1, last - 1);
        return mark.startIndex;
    }
}
