using GameEngine.Utils;

// Fills the list at a requested position, and updates it after its data has changed.
public abstract partial class LoopScrollRect
{
    /// <summary>Largest gap that isn't visible, in UI units.</summary>
    private const float GapTolerance = 0.01f;

    private bool _isFilling;

    /// <summary>A refill that waits for the list's next update, for example because the list is hidden or has no size yet.</summary>
    private Action? _pendingRefill;

    /// <summary>
    /// Refills the list with the entries from index <paramref name="offset"/> on. A reversed list instead skips that many entries at the
    /// end, and shows those before them.
    /// </summary>
    public void RefillCells(int offset = 0)
    {
        if (TryPostpone(() => RefillCells(offset)) || !_pool.isInit || content == null)
            return;

        // There is nothing after the last entry, so show the last ones.
        if (totalCount > 0 && offset >= totalCount)
        {
            RefillCellsFromEnd(0);
            return;
        }

        FillView(reverseDirection ? totalCount - offset : offset, atStart: reverseDirection, "first",
            offset == 0 ? null : () => RefillCells(offset));
    }

    /// <summary>
    /// Refills the list with the entries before the last <paramref name="offset"/> ones. A reversed list instead shows those from index
    /// <paramref name="offset"/> on.
    /// </summary>
    public void RefillCellsFromEnd(int offset = 0)
    {
        if (TryPostpone(() => RefillCellsFromEnd(offset)) || !_pool.isInit || content == null)
            return;

        FillView(reverseDirection ? offset : totalCount - offset, atStart: !reverseDirection, "last", () => RefillCellsFromEnd(offset));
    }

    /// <summary>Makes the scripts update all visible entries.</summary>
    public void RefreshAll()
    {
        // If an inactive list has a delayed refill, that runs once the list is active.
        if (!IsActive() || TryRunPendingRefill() || TryPostpone(() => SetDataCount(totalCount, 3)))
            return;

        // No entries are visible, or the data no longer contains them.
        if (_shownEndIndex == _shownStartIndex || !HasEntry(_shownStartIndex))
        {
            RefillInPlace();
            return;
        }

        _isFilling = true;
        _shownEndIndex = _shownStartIndex;
        for (var i = 0; i < content!.ChildCount && HasEntry(_shownEndIndex); i++)
            ShowEntry(content.GetChild(i).SceneObject, _shownEndIndex++);
        for (var i = _shownEndIndex - _shownStartIndex; i < content.ChildCount;)
        {
            // Recycling removes the child, so the next one has the same index.
            if (!RecycleObject(content.GetChild(i).SceneObject))
                i++;
        }

        _isFilling = false;
        Layout.RebuildNow(content);
        UpdateBounds();
        if (_pendingRefill == null && HasFillableGap())
            RefillCellsFromEnd(0);
    }

    public void RemoveAll()
    {
        totalCount = 0;
        RefillCells();
    }

    /// <summary>Refills the list at its current position, or at the nearest one that still has entries.</summary>
    private void RefillInPlace()
    {
        // Without visible entries there is no position to keep.
        if (totalCount == 0 || _shownEndIndex == _shownStartIndex)
            RefillCells();
        else
            RefillCells(reverseDirection ? totalCount - CountLines(_shownEndIndex) * EntriesPerLine : _shownStartIndex);
    }

    /// <summary>Runs the delayed refill if possible. Returns whether there is one, because no other update is needed then.</summary>
    private bool TryRunPendingRefill()
    {
        if (_pendingRefill == null)
            return false;

        if (!_isFilling)
            RunPendingRefill();
        return true;
    }

    private void RunPendingRefill()
    {
        if (!HasViewLength)
            return;

        var refill = _pendingRefill;
        _pendingRefill = null;
        refill?.Invoke();
    }

    /// <summary>
    /// Postpones a refill to the list's next update if the list is just being filled, such as when a script requests it in a callback.
    /// Returns whether it was postponed. Only the latest refill is kept.
    /// </summary>
    private bool TryPostpone(Action refill)
    {
        _pendingRefill = _isFilling ? refill : null;
        return _isFilling;
    }

    /// <summary>Whether part of the view is empty although other entries could fill it.</summary>
    private bool HasFillableGap()
    {
        var (viewStart, viewEnd) = GetExtent(_bounds.View);
        var (start, end) = GetExtent(Bounds2D.FromUIRect(content!, EffectiveViewport));
        var (gap, hidden) = reverseDirection ? (start - viewStart, end - viewEnd) : (viewEnd - end, viewStart - start);
        var (isAtEnd, hasMore) = reverseDirection
            ? (!HasEarlierEntries, HasEntry(_shownEndIndex))
            : (!HasEntry(_shownEndIndex), HasEarlierEntries);
        if (gap <= GapTolerance || !isAtEnd)
            return false;

        // Content that was dragged past its end springs back by itself.
        return IsMoving ? hasMore && gap > hidden : hasMore || hidden > GapTolerance;
    }

    /// <summary>Adds lines before or after an index until the view is full. If the data ends first, continues on the other side.</summary>
    /// <param name="lineName">Name of the line for a warning: "first" or "last".</param>
    /// <param name="retry">Request to repeat once the view has a size, or null if the position doesn't depend on the size.</param>
    private void FillView(int startIndex, bool atStart, string lineName, Action? retry)
    {
        _isFilling = _hasNewContent = true;
        StopMovement();
        if (totalCount >= 0)
            startIndex = Math.Clamp(startIndex, 0, totalCount);
        // The last line may have fewer entries than the others.
        var lastLineCount = totalCount > 0 && startIndex == totalCount ? startIndex % EntriesPerLine : 0;
        _shownStartIndex = _shownEndIndex = startIndex - lastLineCount;
        if (totalCount >= 0 && _shownStartIndex % EntriesPerLine != 0)
            GameLogger.Warning($"Grid will become strange since we can't fill items in the {lineName} line");
        RecycleAllEntries();

        var viewLength = EffectiveViewport.Rect.Size[Axis];
        // Each line's size includes the spacing, but there is no spacing after the last line.
        var filled = AddLines(atStart, (lastLineCount > 0 ? AddLineAtEnd() : 0) - _spacing, viewLength);
        // Adding lines also stops at an entry without a size. In that case, the next frame adds the rest.
        if (filled < viewLength && !(atStart ? HasEarlierEntries : HasEntry(_shownEndIndex)))
        {
            var total = AddLines(!atStart, filled, viewLength);
            if (total > filled)
                (atStart, filled) = (!atStart, total);
        }

        _isFilling = false;
        if (!HasViewLength)
            _pendingRefill ??= retry;

        var hidden = GetHiddenLength(filled, viewLength, atStart);
        var position = content!.AnchoredPosition;
        position[Axis] = GetVector(reverseDirection ? -hidden : hidden)[Axis];
        content.AnchoredPosition = position;
        // Without this, the content would keep the size of its previous entries until the next layout.
        Layout.RebuildNow(content);
    }

    /// <summary>Adds lines until the view is full or the data ends. Returns the new total length of the lines.</summary>
    private float AddLines(bool atStart, float filledLength, float viewLength)
    {
        while (filledLength < viewLength)
        {
            var size = atStart ? AddLineAtStart() : AddLineAtEnd();
            if (size <= 0)
                break;

            filledLength += size;
        }

        return filledLength;
    }

    /// <summary>Length of the content that is out of view at the list's start, or at its end if the list is reversed.</summary>
    private float GetHiddenLength(float filledLength, float viewLength, bool atStart)
    {
        var (before, after) = GetPadding();
        var length = before + filledLength + after;
        // The padding is only visible at the ends of the data.
        (before, after) = (HasEarlierEntries ? before : 0, HasEntry(_shownEndIndex) ? after : 0);
        var (hiddenPadding, oppositePadding) = reverseDirection ? (after, before) : (before, after);
        // The lines that were added last may extend beyond the view, so the excess is on their side.
        return atStart == reverseDirection ? hiddenPadding : Math.Max(0, length - oppositePadding - viewLength);
    }

    private void RecycleAllEntries()
    {
        if (content == null)
            return;

        for (var i = content.ChildCount - 1; i >= 0; i--)
            RecycleObject(content.GetChild(i).SceneObject);
    }
}
