using GameEngine.Utils;

// Adds the lines that scroll into view, and removes those that leave it.
public abstract partial class LoopScrollRect
{
    private readonly LoopScrollPool _pool = new();
    private readonly Dictionary<SceneObject, int> _indicesByEntry = [];

    /// <summary>Index of the first entry that has an object.</summary>
    private int _shownStartIndex;

    /// <summary>Index after the last entry that has an object.</summary>
    private int _shownEndIndex;

    private GridLayoutGroup? _grid;
    private float _spacing;
    private int _entriesPerLine;

    /// <summary>
    /// Whether the update at the end of the frame is running. Meanwhile, a new entry only rebuilds the layout if its size shifts the visible
    /// entries.
    /// </summary>
    private bool _isInLateStep;

    /// <summary>Number of entries in each line: the columns of a vertical list, or the rows of a horizontal one.</summary>
    private int EntriesPerLine
    {
        get
        {
            if (_entriesPerLine == 0)
                ReadLayout();
            return Math.Max(1, _entriesPerLine);
        }
    }

    /// <summary>Whether the view has a size. Scripts may fill a list before its first layout.</summary>
    private bool HasViewLength => EffectiveViewport.Rect.Size[Axis] > 0;

    private bool HasEarlierEntries => totalCount < 0 || _shownStartIndex >= EntriesPerLine;

    private bool IsMoving => _isDragging || !velocity.IsCloseTo(Vector2.Zero);

    private protected override void UpdateScrolling(float deltaTime)
    {
        // The flag is still set if filling the list has thrown an exception.
        _isFilling = false;
        RunPendingRefill();
        _isInLateStep = true;
        base.UpdateScrolling(deltaTime);
        _isInLateStep = false;
    }

    private protected override void UpdateBounds()
    {
        base.UpdateBounds();
        if (content == null || _isFilling || !_pool.isInit || Engine.Current.UI.RebuildQueue.IsRebuildingLayout)
            return;

        _isFilling = true;
        var hasChanged = UpdateLines();
        _isFilling = false;
        if (!hasChanged)
            return;

        Layout.RebuildNow(content);
        MeasureViewAndContent();
    }

    /// <summary>Adds the lines that come into view, and removes those far outside it. Returns whether anything has changed.</summary>
    private bool UpdateLines()
    {
        var (viewStart, viewEnd) = GetExtent(_bounds.View);
        // Don't use _bounds.Content: it is always at least as large as the view, so missing lines wouldn't be noticed.
        var (start, end) = GetExtent(Bounds2D.FromUIRect(content!, EffectiveViewport));
        // The padding is only visible at the ends of the data. Elsewhere, entries must fill its space.
        var (before, after) = GetPadding();
        (start, end) = (start + before, end - after);
        var (first, last) = (_shownStartIndex, _shownEndIndex);
        // Content that was dragged past an end springs back, and then needs the lines on the other side.
        var length = viewEnd - viewStart;
        if (!HasEarlierEntries)
            viewEnd = Math.Max(viewEnd, start + length);
        for (float size; viewEnd > end + GapTolerance && (size = AddLineAtEnd()) > 0;)
            end += size;
        if (!HasEntry(_shownEndIndex))
            viewStart = Math.Min(viewStart, end - length);
        for (float size; viewStart < start - GapTolerance && (size = AddLineAtStart()) > 0;)
            start -= size;
        viewEnd = Math.Max(viewEnd, start + length);
        for (float size; viewEnd < end - threshold && (size = RemoveLineAtEnd()) > 0;)
            end -= size;
        for (float size; viewStart > start + threshold && (size = RemoveLineAtStart()) > 0;)
            start += size;
        return first != _shownStartIndex || last != _shownEndIndex;
    }

    /// <summary>Adds a line, or completes the last one. Returns its size, or 0 at the end of the data.</summary>
    private float AddLineAtEnd()
    {
        if (!HasEntry(_shownEndIndex))
            return 0;

        var size = 0f;
        var count = EntriesPerLine - content!.ChildCount % EntriesPerLine;
        for (var i = 0; i < count && HasEntry(_shownEndIndex); i++)
        {
            size = Math.Max(size, GetSize(AddEntry(_shownEndIndex), reverseDirection));
            _shownEndIndex++;
        }

        threshold = Math.Max(threshold, size * 1.5f);
        if (reverseDirection)
            ShiftContent(-size);
        return size;
    }

    private float AddLineAtStart()
    {
        if (!HasEarlierEntries)
            return 0;

        var size = 0f;
        for (var i = 0; i < EntriesPerLine; i++)
        {
            _shownStartIndex--;
            var entry = AddEntry(_shownStartIndex);
            entry.SetAsFirstSibling();
            size = Math.Max(size, GetSize(entry, !reverseDirection));
        }

        threshold = Math.Max(threshold, size * 1.5f);
        if (!reverseDirection)
            ShiftContent(size);
        return size;
    }

    private float RemoveLineAtEnd()
    {
        if (content!.ChildCount == 0 || (IsMoving && !HasEarlierEntries))
            return 0;

        var size = 0f;
        do
        {
            var entry = (UIRect)content.GetChild(content.ChildCount - 1);
            size = Math.Max(size, GetSize(entry, rebuild: false));
            RecycleObject(entry.SceneObject);
            _shownEndIndex--;
        }
        while (_shownEndIndex % EntriesPerLine != 0 && content.ChildCount > 0);

        if (reverseDirection)
            ShiftContent(size);
        return size;
    }

    private float RemoveLineAtStart()
    {
        if (content!.ChildCount == 0 || (IsMoving && totalCount >= 0 && _shownEndIndex >= totalCount - EntriesPerLine))
            return 0;

        var size = 0f;
        do
        {
            var entry = (UIRect)content.GetChild(0);
            size = Math.Max(size, GetSize(entry, rebuild: false));
            RecycleObject(entry.SceneObject);
            _shownStartIndex++;
        }
        while (_shownStartIndex % EntriesPerLine != 0 && content.ChildCount > 0);

        if (!reverseDirection)
            ShiftContent(-size);
        return size;
    }

    private bool HasEntry(int index) => totalCount < 0 || index < totalCount;

    private UIRect AddEntry(int index)
    {
        var entry = _pool.GetObject();
        if (entry == null)
        {
            entry = _pool.CreateObject();
            OnUnitInit?.Invoke(entry, index);
        }

        ShowEntry(entry, index);
        return (UIRect)entry.Transform;
    }

    private void ShowEntry(SceneObject entry, int index)
    {
        _indicesByEntry[entry] = index;
        entry.Name = $"item{index}";
        OnUnitShow?.Invoke(entry, index);
    }

    /// <summary>Returns an entry to the pool. Returns false if the object isn't one of the list's entries.</summary>
    private bool RecycleObject(SceneObject entry)
    {
        if (!_indicesByEntry.Remove(entry, out var index))
            return false;

        _pool.ReturnObject(entry);
        OnUnitRecycle?.Invoke(entry, index);
        return true;
    }

    /// <summary>Moves the content along the list without affecting its velocity or a drag in progress.</summary>
    private void ShiftContent(float distance)
    {
        var move = GetVector(distance);
        _hasNewContent = true;
        content!.AnchoredPosition += move;
        _lastContentPosition += move;
        _contentStartPosition += move;
    }

    /// <summary>Length of an entry, including the spacing to the next one.</summary>
    private float GetSize(UIRect entry, bool rebuild)
    {
        if (_grid != null)
            return _spacing + _grid.CellSize[Axis];

        if (rebuild || !_isInLateStep)
            Layout.RebuildNow(content);
        return _spacing + entry.Rect.Size[Axis];
    }

    /// <summary>Padding before the first entry and after the last one.</summary>
    private (float Before, float After) GetPadding()
    {
        var padding = content!.GetComponent<LayoutGroup>() is LayoutGroup layout ? layout.Padding : default;
        return Axis == 0 ? (padding.left, padding.right) : (padding.top, padding.bottom);
    }

    private void ReadLayout()
    {
        if (content == null)
            return;

        _entriesPerLine = 1;
        _grid = content.GetComponent<GridLayoutGroup>();
        var line = content.GetComponent<LineLayoutGroup>();
        if (_grid != null)
        {
            if (_grid.Constraint == GridConstraint.Flexible)
                GameLogger.Warning("[LoopScrollRect] Flexible not supported yet");
            (_entriesPerLine, _spacing) = (_grid.ConstraintCount, _grid.Spacing[Axis]);
        }
        else if (line != null)
        {
            _spacing = line.Spacing;
        }
    }

    /// <summary>Start and end of a box along the list's axis.</summary>
    private (float Start, float End) GetExtent(in Bounds2D bounds)
    {
        var (a, b) = (-GetDimension(bounds.Min), -GetDimension(bounds.Max));
        return a < b ? (a, b) : (b, a);
    }
}
