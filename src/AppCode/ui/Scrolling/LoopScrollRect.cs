using GameEngine.Utils;

/// <summary>A virtualized list: only entries in view have objects, and scripts fill them when they appear.</summary>
[LuaVisible]
public abstract partial class LoopScrollRect : ScrollRectBase
{
    /// <summary>Whether the list starts at its last entries.</summary>
    public bool reverseDirection;

    /// <summary>Multiplier for how far the content can be dragged past its end.</summary>
    public float rubberScale = 1;

    /// <summary>Number of entries. Negative for an endless list.</summary>
    [LuaVisible(false)]
    public int totalCount;

    /// <summary>Distance from the view at which a line is removed, in UI units.</summary>
    [LuaVisible(false)]
    public float threshold;

    [Saved]
    public LoopScrollRectEvent onValueChanged { get; set; } = new();

    /// <summary>Raised when an object has been created from the template.</summary>
    [Saved]
    public LoopScrollEvent OnUnitInit { get; set; } = new();

    /// <summary>Raised when an object must show or update an entry.</summary>
    [Saved]
    public LoopScrollEvent OnUnitShow { get; set; } = new();

    /// <summary>Raised when an object no longer shows an entry. The index is -1 if the list has dropped the object.</summary>
    [Saved]
    public LoopScrollEvent OnUnitRecycle { get; set; } = new();

    /// <summary>Never raised; kept for the scripts that add listeners.</summary>
    [Saved]
    public LoopScrollEvent OnUnitDestroy { get; set; } = new();

    [LuaVisible(false)]
    public int StartLine => CountLines(_shownStartIndex);

    [LuaVisible(false)]
    public int CurrentLines => CountLines(_shownEndIndex - _shownStartIndex);

    [LuaVisible(false)]
    public int TotalLines => CountLines(totalCount);

    /// <summary>0: horizontal, 1: vertical.</summary>
    private protected abstract int Axis { get; }

    private protected override float OverscrollScale => rubberScale;

    /// <param name="mode">1: scroll to the start, 2: refill the list at its current position, 3: only update the visible entries.</param>
    public void SetDataCount(int count, int mode)
    {
        totalCount = count;
        _hasNewContent = true;
        if (mode == 1)
        {
            // Stop scrolling to an entry of the previous data.
            StopAllCoroutines();
            RefillCells();
            return;
        }

        if (mode is not (2 or 3) || TryRunPendingRefill() || TryPostpone(() => SetDataCount(totalCount, mode)))
            return;

        if (mode == 2)
            RefillInPlace();
        else if (IsActive())
            RefreshAll();
        else
            _pendingRefill = () => SetDataCount(totalCount, 3);
    }

    /// <summary>Index of the first entry that has an object.</summary>
    public int GetShowStart() => _shownStartIndex;

    /// <summary>Index of the last entry that has an object.</summary>
    public int GetShowEnd() => _shownEndIndex == 0 ? 0 : _shownEndIndex - 1;

    public bool IsShowStart() => _shownStartIndex == 0;

    /// <summary>Always false for an endless list.</summary>
    public bool IsShowEnd() => totalCount >= 0 && _shownEndIndex == totalCount;

    [LuaVisible(false)]
    public int GetChildCount() => content == null ? 0 : content.ChildCount;

    [LuaVisible(false)]
    public Transform GetChild(int index) => content!.GetChild(index);

    [LuaVisible(false)]
    public SceneObject GetChildObj(int index) => content!.GetChild(index).SceneObject;

    /// <summary>Removes the idle objects from the pool, and notifies the scripts. The list itself isn't destroyed.</summary>
    public new void Destroy()
    {
        while (_pool.GetStack().TryPop(out var idle))
            OnUnitRecycle?.Invoke(idle, -1);
    }

    /// <summary>Converts a movement of the content to a distance along the list: positive if the content moves up or to the left.</summary>
    private protected abstract float GetDimension(Vector2 vector);

    /// <summary>Converts a distance along the list to a movement of the content.</summary>
    private protected abstract Vector2 GetVector(float dimension);

    protected override void OnCreated()
    {
        base.OnCreated();
        if (content == null)
            return;

        var needed = Axis == 1 ? GridConstraint.FixedColumnCount : GridConstraint.FixedRowCount;
        var grid = content.GetComponent<GridLayoutGroup>();
        if (grid != null && grid.Constraint != needed)
            GameLogger.Error($"[{GetType().Name}] unsupported GridLayoutGroup constraint");
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        var entries = Transform.Find("Content");
        if (_pool.isInit || entries == null)
            return;

        if (entries.ChildCount > 0 && !LoopScrollPool.ExistsIn(Transform))
            _pool.Init(Transform, entries.GetChild(0).SceneObject);
        else
            _pool.InitWithContent(Transform, entries);

        // A reversed list starts at its last entries. Fill it in the next frame, because scripts only add their listeners in this one.
        if (reverseDirection)
            _pendingRefill = () => RefillCells();
    }

    private protected override void NotifyValueChanged(Vector2 position) => onValueChanged?.Invoke(position);

    /// <summary>Rounds up. In an endless list, the number can be negative.</summary>
    private int CountLines(int entryCount) => entryCount / EntriesPerLine + (entryCount % EntriesPerLine > 0 ? 1 : 0);
}

/// <summary>Listeners receive an entry's object and its index in the data.</summary>
[LuaVisible]
public sealed class LoopScrollEvent : ListenerList<SceneObject, int>;

/// <summary>Listeners receive the list's normalized position.</summary>
[LuaVisible]
public sealed class LoopScrollRectEvent : ListenerList<Vector2>;
