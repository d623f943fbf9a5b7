/// <summary>Ends a text that was cut off with dots.</summary>
public sealed partial class RichText
{
    /// <summary>Shortens the shown text when it doesn't fit; true when it must be laid out again.</summary>
    private bool RefreshEllipsis()
    {
        // Once disposed of, the text is still there, but not its marks.
        var count = m_CurrentCharactersCount;
        if (!autoEllipsis || m_MarkItemList.Count == 0 || count >= m_CachedText.Length)
            return false;

        var length = FindCut(count, out var last);
        while (last > ROOT_ID && m_MarkItemList[last].markType != MARK_NORMAL)
            last--;
        if (last <= ROOT_ID || length <= 0 || length >= m_CachedText.Length)
            return false;

        var dots = Math.Min(length - 1, m_MarkItemList[last].endIndex);

        // A character of two code units goes as a whole.
        var kept = char.IsLowSurrogate(m_CachedText[dots]) ? dots - 1 : dots;
        Show(string.Concat(m_CachedText.AsSpan(0, kept), "…", m_CachedText.AsSpan(dots + 1, length - dots - 1)));
        return true;
    }

    /// <summary>How much of the text stays when this many characters fit, and the last mark that stays.</summary>
    private int FindCut(int count, out int last)
    {
        last = 1;
        while (last < m_MarkItemList.Count && m_MarkItemList[last].endIndex < count)
            last++;

        if (last == m_MarkItemList.Count)
            return m_MarkItemList[--last].endIndex;

        var mark = m_MarkItemList[last];
        if (mark.markType == MARK_NORMAL && mark.startIndex < count)
            return count;

        last = Math.Max(1, last - 1);
        return mark.startIndex;
    }
}
