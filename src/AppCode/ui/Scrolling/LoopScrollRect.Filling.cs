using GameEngine.Utils;

public abstract partial class LoopScrollRect
{
    /// <summary>Units that don't show as a gap.</summary>
    private const float Tolerance = 0.01f;

    private bool _isFilling;

    /// <summary>A script's request that came while the list was being filled, was hidden, or had a view without length.</summary>
    private Action? _nextFilling;

    /// <summary>Shows entries from this one on; a reversed list, up to the one that lies so far from its end.</summary>
    public void RefillCells(int offset = 0)
    {
        if (TryPostpone(() => RefillCells(offset)) || !_pool.isInit || content == null)
            return;

        // Beyond the last entry there is nothing to show.
        if (totalCount > 0 && offset >= totalCount)
        {
            RefillCellsFromEnd(0);
            return;
        }

        Fill(reverseDirection ? totalCount - offset : offset, atStart: reverseDirection, "first", offset == 0 ? null : () => RefillCells(offset));
    }

    /// <summary>Shows the entries that end so far from the last one.</summary>
    public void RefillCellsFromEnd(int offset = 0)
    {
        if (TryPostpone(() => RefillCellsFromEnd(offset)) || !_pool.isInit || content == null)
            return;

        Fill(reverseDirection ? offset : totalCount - offset, atStart: !reverseDirection, "last", () => RefillCellsFromEnd(offset));
    }

    /// <summary>Lets the scripts fill all shown entries again.</summary>
    public void RefreshAll()
    {
        // A hidden list keeps the filling that it still waits for.
        if (!IsActive() || TryFillNext() || TryPostpone(() => SetDataCount(totalCount, 3)))
            return;

        // None of the shown entries is left.
        if (_shownEnd == _shownStart || !HasMore(_shownStart))
        {
            RefillInPlace();
            return;
        }

        _isFilling = true;
        _shownEnd = _shownStart;
        for (var i = 0; i < content!.ChildCount && HasMore(_shownEnd); i++)
            ShowEntry(content.GetChild(i).SceneObject, _shownEnd++);
        for (var i = _shownEnd - _shownStart; i < content.ChildCount;)
        {
            // What is recycled leaves the content.
            if (!RecycleObject(content.GetChild(i).SceneObject))
                i++;
        }

        _isFilling = false;
        Layout.RebuildNow(content);
        UpdateBounds();
        if (_nextFilling == null && HasGap())
            RefillCellsFromEnd(0);
    }

    public void RemoveAll()
    {
        totalCount = 0;
        RefillCells();
    }

    /// <summary>Shows the same place of the list with other entries, or the nearest one that is left.</summary>
    private void RefillInPlace()
    {
        // A reversed list that is empty begins at its other end.
        if (totalCount == 0 || _shownEnd == _shownStart)
            RefillCells();
        else
            RefillCells(reverseDirection ? totalCount - CountLines(_shownEnd) * EntriesPerLine : _shownStart);
    }

    /// <summary>Whether one was asked for before, which shows all entries anew anyway. It comes at once where it can.</summary>
    private bool TryFillNext()
    {
        if (_nextFilling == null)
            return false;

        if (!_isFilling)
            FillNext();
        return true;
    }

    private void FillNext()
    {
        if (!HasView)
            return;

        var filling = _nextFilling;
        _nextFilling = null;
        filling?.Invoke();
    }

    /// <summary>A script may ask for another filling while it shows an entry, such as the last one. That comes with the next frame.</summary>
    private bool TryPostpone(Action filling)
    {
        _nextFilling = _isFilling ? filling : null;
        return _isFilling;
    }

    /// <summary>Whether the list ends before the view does although other entries could fill it.</summary>
    private bool HasGap()
    {
        var (viewStart, viewEnd) = Along(_viewBox);
        var (start, end) = Along(ScrollBox.Around(content!, View));
        var (room, hidden) = reverseDirection ? (start - viewStart, end - viewEnd) : (viewEnd - end, viewStart - start);
        var (isAtEnd, hasMore) = reverseDirection ? (!HasMoreBefore, HasMore(_shownEnd)) : (!HasMore(_shownEnd), HasMoreBefore);
        if (room <= Tolerance || !isAtEnd)
            return false;

        // A list that is pulled past its end comes back by itself.
        return IsMoving ? hasMore && room > hidden : hasMore || hidden > Tolerance;
    }

    /// <summary>Adds lines before or after an index until they fill the view. Where there are too few, the other side gives the rest.</summary>
    /// <param name="line">The one that a warning names.</param>
    /// <param name="again">Fills once more when the view gets a length, which tells where to begin.</param>
    private void Fill(int index, bool atStart, string line, Action? again)
    {
        _isFilling = _hasNewContent = true;
        StopMovement();
        if (totalCount >= 0)
            index = Math.Clamp(index, 0, totalCount);
        // The last line may have fewer entries than the others.
        var rest = totalCount > 0 && index == totalCount ? index % EntriesPerLine : 0;
        _shownStart = _shownEnd = index - rest;
        if (totalCount >= 0 && _shownStart % EntriesPerLine != 0)
            GameLogger.Warning($"Grid will become strange since we can't fill items in the {line} line");
        RecycleAll();

        var room = View.Rect.Size[Axis];
        // Each line counts with a gap, but there is none after the last one.
        var filled = AddLines(atStart, (rest > 0 ? AddLineAtEnd() : 0) - _spacing, room);
        // An entry without a length ends the filling, too; what follows it comes with the next frame.
        if (filled < room && !(atStart ? HasMoreBefore : HasMore(_shownEnd)))
        {
            var all = AddLines(!atStart, filled, room);
            if (all > filled)
                (atStart, filled) = (!atStart, all);
        }

        _isFilling = false;
        if (!HasView)
            _nextFilling ??= again;

        var hidden = GetHidden(filled, room, atStart);
        var position = content!.AnchoredPosition;
        position[Axis] = GetVector(reverseDirection ? -hidden : hidden)[Axis];
        content.AnchoredPosition = position;
        // Until the next layout the content would have the size of its former entries.
        Layout.RebuildNow(content);
    }

    private float AddLines(bool atStart, float filled, float room)
    {
        while (filled < room)
        {
            var size = atStart ? AddLineAtStart() : AddLineAtEnd();
            if (size <= 0)
                break;

            filled += size;
        }

        return filled;
    }

    /// <summary>How much of the content lies out of view on the side where the list begins.</summary>
    private float GetHidden(float filled, float room, bool atStart)
    {
        var (before, after) = GetPadding();
        var length = before + filled + after;
        // The padding is seen only where no other entries follow.
        (before, after) = (HasMoreBefore ? before : 0, HasMore(_shownEnd) ? after : 0);
        var (near, far) = reverseDirection ? (after, before) : (before, after);
        // What is too long lies there when that side was filled last.
        return atStart == reverseDirection ? near : Math.Max(0, length - far - room);
    }

    private void RecycleAll()
    {
        if (content == null)
            return;

        for (var i = content.ChildCount - 1; i >= 0; i--)
            RecycleObject(content.GetChild(i).SceneObject);
    }
}
