using System.Collections;
using GameEngine.Utils;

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

        StopAllTasks();
        StartTask(ScrollTo(index, speed));
    }

    /// <summary>Allows the content to move past its last object as long as the data has more entries.</summary>
    private protected override Vector2 CalculateOffset(Vector2 move)
    {
        var offset = GetDimension(move);
        var isOpen = totalCount < 0 || (offset < 0 && _shownStart > 0) || (offset > 0 && _shownEnd < totalCount);
        return isOpen ? Vector2.Zero : base.CalculateOffset(move);
    }

    protected override void SetContentAnchoredPosition(Vector2 position)
    {
        base.SetContentAnchoredPosition(position);
        // The list's end is only known now that the new entries have been added.
        if (movementType == MovementType.Clamped && CalculateOffset(Vector2.Zero) is var offset && offset != Vector2.Zero)
            base.SetContentAnchoredPosition(content!.AnchoredPosition + offset);
    }

    /// <summary>Whether the content is longer than the view. Entries without an object are out of view, so they count, too.</summary>
    private protected override bool NeedsScrolling(int axis) =>
        base.NeedsScrolling(axis) || (axis == Axis && (HasMoreBefore || HasMore(_shownEnd)));

    private protected override void UpdateScrollbar(Scrollbar bar, int axis, float past)
    {
        if (axis != Axis || totalCount <= 0 || !TryMeasureLines(out var first, out var shown, out var length))
        {
            base.UpdateScrollbar(bar, axis, past);
            return;
        }

        var hidden = TotalLines - shown;
        var value = hidden <= 0 ? 0 : Math.Clamp(first / hidden, 0, 1);
        bar.Follow(Axis == 1 ? 1 - value : value, (shown - MathF.Abs(past) / length) / TotalLines);
    }

    private protected override void OnScrollbarMoved(float value, int axis)
    {
        UpdateBounds();
        if (axis != Axis || totalCount <= 0 || !TryMeasureLines(out var first, out var shown, out var length))
        {
            base.OnScrollbarMoved(value, axis);
            return;
        }

        var line = (Axis == 1 ? 1 - value : value) * Math.Max(0, TotalLines - shown);
        if (MathF.Abs(line - first) > shown)
        {
            var start = (int)line * EntriesPerLine;
            if (reverseDirection)
                RefillCellsFromEnd(start);
            else
                RefillCells(start);
            first = (int)line;
        }

        StopMovement();
        content!.AnchoredPosition += GetVector((line - first) * length);
        UpdateBounds();
    }

    /// <summary>Returns the first visible line and the number of visible lines, both with fractions, and the length of a line.</summary>
    private bool TryMeasureLines(out float first, out float shown, out float length)
    {
        (first, shown) = (0, 0);
        var (viewStart, viewEnd) = GetExtent(_viewBox);
        var (start, end) = GetExtent(_contentBox);
        length = CurrentLines == 0 ? 0 : (end - start) / CurrentLines;
        if (length <= 0)
            return false;

        first = StartLine + (viewStart - start) / length;
        shown = (viewEnd - viewStart) / length;
        return true;
    }

    private IEnumerator ScrollTo(int index, float speed)
    {
        yield return null;
        for (var isMoving = true; isMoving && content != null && HasMore(index);)
        {
            if (!_isDragging)
            {
                var offset = GetScrollStep(index, speed * Engine.Current.Clock.UnscaledDeltaTime, out isMoving);
                if (offset != 0)
                    Shift(offset);
            }

            if (isMoving)
                yield return null;
        }

        StopMovement();
        UpdateBounds();
        UpdatePrevData();
    }

    /// <summary>Distance to scroll in this frame, to bring an entry to the start of the view.</summary>
    private float GetScrollStep(int index, float step, out bool continues)
    {
        continues = true;
        var (viewStart, viewEnd) = GetExtent(ScrollBox.FromRect(View.Rect));

        // A larger step could skip the entry, and skip it again on the way back.
        var offset = Math.Min(step, viewEnd - viewStart) * (index < _shownStart ? -1 : 1);
        if (index >= _shownStart && index < _shownEnd)
        {
            var (start, end) = GetExtent(index);
            var distance = reverseDirection ? end - viewEnd : start - viewStart;
            continues = MathF.Abs(distance) > step;
            offset = continues ? MathF.CopySign(step, distance) : distance;
        }

        // Don't scroll past the list's end to align an entry near it.
        var room = float.MaxValue;
        if (offset > 0 && !reverseDirection && _shownEnd == totalCount && _shownEnd > _shownStart)
            room = Math.Max(0, GetExtent(_shownEnd - 1).End - viewEnd);
        else if (offset < 0 && !HasMoreBefore && _shownEnd > _shownStart)
            room = Math.Max(0, viewStart - GetExtent(_shownStart).Start);
        if (MathF.Abs(offset) < room)
            return offset;

        continues = false;
        return MathF.CopySign(room, offset);
    }

    private (float Start, float End) GetExtent(int index) =>
        GetExtent(ScrollBox.Around((UIRect)content!.GetChild(index - _shownStart), View));
}
