using static HashMarks;

// Ends truncated text with an ellipsis.
public sealed partial class RichText
{
    /// <summary>Shortens the text if it doesn't fit. Returns whether it must be laid out again.</summary>
    private bool RefreshEllipsis()
    {
        var count = _characterCount;
        if (!autoEllipsis || count >= _shownText.Length)
            return false;

        var length = FindCut(count, out var last);
        while (last > ROOT_ID && !HasCharacterBefore(length, _marks[last]))
            last--;
        if (last <= ROOT_ID || length >= _shownText.Length)
            return false;

        var dots = Math.Min(length - 1, _marks[last].endIndex);

        // Remove a surrogate pair as a whole.
        var kept = dots > 0 && char.IsSurrogatePair(_shownText[dots - 1], _shownText[dots]) ? dots - 1 : dots;
        Show(string.Concat(_shownText.AsSpan(0, kept), "…", _shownText.AsSpan(dots + 1, length - dots - 1)));
        return true;
    }

    /// <summary>Whether the mark has a character that the ellipsis can replace. Unknown codes may have none.</summary>
    private static bool HasCharacterBefore(int length, MarkItem mark) =>
        mark.markType == MARK_NORMAL && !mark.value.IsEmpty && mark.startIndex < length;

    /// <summary>Given how many characters fit, returns how many to keep, and the last mark to keep.</summary>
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
