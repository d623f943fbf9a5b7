using System.Collections;
using GameEngine.Utils;

// Scrolls to an entry, and connects the scrollbars, which cover all entries, not only those with objects.
public abstract partial class LoopScrollRect
{
    /// <summary>Scrolls until the entry is at the start of the view.</summary>
    /// <param name="speed">In UI units per second.</param>
    public void ShowIndex(int index, float speed)
    {
        if (totalCount >= 0 && (index < 0 || index >= totalCount))
        {
            GameLogger.Warning("invalid index {0}", index);
            return;
        }

        if (!(speed > 0))       // also rejects NaN
        {
            GameLogger.Warning("invalid speed {0}", speed);
            return;
        }

        StopAllCoroutines();
        StartCoroutine(ScrollTo(index, speed));
    }

    /// <summary>Allows the content to move past its last object as long as the data has more entries.</summary>
    private protected override Vector2 CalculateOffset(Vector2 move)
    {
        var offset = GetDimension(move);
        var hasMoreEntries = totalCount < 0 || (offset < 0 && _shownStartIndex > 0) || (offset > 0 && _shownEndIndex < totalCount);
        return hasMoreEntries ? Vector2.Zero : base.CalculateOffset(move);
    }

    protected override void SetContentAnchoredPosition(Vector2 position)
    {
        base.SetContentAnchoredPosition(position);
        // The list's end is only known now that the new entries have been added.
        if (movementType == MovementType.Clamped && CalculateOffset(Vector2.Zero) is var offset && offset != Vector2.Zero)
            base.SetContentAnchoredPosition(content!.AnchoredPosition + offset);
    }

    /// <summary>Whether the content is longer than the view, or some entries have no object because they are out of view.</summary>
    private protected override bool NeedsScrolling(int axis) =>
        base.NeedsScrolling(axis) || (axis == Axis && (HasEarlierEntries || HasEntry(_shownEndIndex)));

    private protected override void UpdateScrollbar(Scrollbar scrollbar, int axis, float overscroll)
    {
        if (axis != Axis || totalCount <= 0 || !TryMeasureVisibleLines(out var firstLine, out var visibleLines, out var lineLength))
        {
            base.UpdateScrollbar(scrollbar, axis, overscroll);
            return;
        }

        var hiddenLines = TotalLines - visibleLines;
        var value = hiddenLines <= 0 ? 0 : Math.Clamp(firstLine / hiddenLines, 0, 1);
        scrollbar.Follow(Axis == 1 ? 1 - value : value, (visibleLines - MathF.Abs(overscroll) / lineLength) / TotalLines);
    }

    private protected override void OnScrollbarChanged(float value, int axis)
    {
        UpdateBounds();
        if (axis != Axis || totalCount <= 0 || !TryMeasureVisibleLines(out var firstLine, out var visibleLines, out var lineLength))
        {
            base.OnScrollbarChanged(value, axis);
            return;
        }

        var line = (Axis == 1 ? 1 - value : value) * Math.Max(0, TotalLines - visibleLines);
        if (MathF.Abs(line - firstLine) > visibleLines)
        {
            var start = (int)line * EntriesPerLine;
            if (reverseDirection)
                RefillCellsFromEnd(start);
            else
                RefillCells(start);
            firstLine = (int)line;
        }

        StopMovement();
        content!.AnchoredPosition += GetVector((line - firstLine) * lineLength);
        UpdateBounds();
    }

    /// <summary>
    /// Measures the lines in view: the index of the first one and their number, both possibly fractional, and the average length of a
    /// line. Returns false if the lines have no length.
    /// </summary>
    private bool TryMeasureVisibleLines(out float firstLine, out float visibleLineCount, out float lineLength)
    {
        (firstLine, visibleLineCount) = (0, 0);
        var (viewStart, viewEnd) = GetExtent(_bounds.View);
        var (start, end) = GetExtent(_bounds.Content);
        lineLength = CurrentLines == 0 ? 0 : (end - start) / CurrentLines;
        if (lineLength <= 0)
            return false;

        firstLine = StartLine + (viewStart - start) / lineLength;
        visibleLineCount = (viewEnd - viewStart) / lineLength;
        return true;
    }

    private IEnumerator ScrollTo(int index, float speed)
    {
        yield return null;
        for (var isMoving = true; isMoving && content != null && HasEntry(index);)
        {
            if (!_isDragging)
            {
                var offset = GetScrollStep(index, speed * Engine.Current.Clock.UnscaledDeltaTime, out isMoving);
                if (offset != 0)
                    ShiftContent(offset);
            }

            if (isMoving)
                yield return null;
        }

        StopMovement();
        UpdateBounds();
        UpdatePrevData();
    }

    /// <summary>Distance to scroll in this frame, to bring an entry to the start of the view.</summary>
    private float GetScrollStep(int index, float maxStep, out bool isMoving)
    {
        isMoving = true;
        var (viewStart, viewEnd) = GetExtent(Bounds2D.FromRect(EffectiveViewport.Rect));

        // A larger step could skip the entry, and skip it again on the way back.
        var offset = Math.Min(maxStep, viewEnd - viewStart) * (index < _shownStartIndex ? -1 : 1);
        if (index >= _shownStartIndex && index < _shownEndIndex)
        {
            var (start, end) = GetExtent(index);
            var distance = reverseDirection ? end - viewEnd : start - viewStart;
            isMoving = MathF.Abs(distance) > maxStep;
            offset = isMoving ? MathF.CopySign(maxStep, distance) : distance;
        }

        // Don't scroll past the list's end to align an entry near it.
        var maxDistance = float.MaxValue;
        if (offset > 0 && !reverseDirection && !HasEntry(_shownEndIndex) && _shownEndIndex > _shownStartIndex)
            maxDistance = Math.Max(0, GetExtent(_shownEndIndex - 1).End - viewEnd);
        else if (offset < 0 && !HasEarlierEntries && _shownEndIndex > _shownStartIndex)
            maxDistance = Math.Max(0, viewStart - GetExtent(_shownStartIndex).Start);
        if (MathF.Abs(offset) < maxDistance)
            return offset;

        isMoving = false;
        return MathF.CopySign(maxDistance, offset);
    }

    private (float Start, float End) GetExtent(int index) =>
        GetExtent(Bounds2D.FromUIRect((UIRect)content!.GetChild(index - _shownStartIndex), EffectiveViewport));
}
