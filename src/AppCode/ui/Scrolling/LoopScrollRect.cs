using GameEngine.Utils;

/// <summary>A list of any length that has objects only for the entries in view; scripts fill each when it comes into view.</summary>
[LuaVisible]
public abstract partial class LoopScrollRect : ScrollRectCore
{
    /// <summary>Fills the list from the end of its content.</summary>
    public bool reverseDirection;

    /// <summary>How far the content follows past its end, as a multiple of the usual way.</summary>
    public float rubberScale = 1;

    /// <summary>The number of entries; less than 0 for a list without ends.</summary>
    [LuaVisible(false)]
    public int totalCount;

    /// <summary>How far out of view a line has to be before it is taken away.</summary>
    [LuaVisible(false)]
    public float threshold;

    [Saved]
    public LoopScrollRectEvent onValueChanged { get; set; } = new();

    /// <summary>A new object was made from the template.</summary>
    [Saved]
    public LoopScrollEvent OnUnitInit { get; set; } = new();

    /// <summary>An object stands for another entry, which it has to show.</summary>
    [Saved]
    public LoopScrollEvent OnUnitShow { get; set; } = new();

    /// <summary>An object went out of view; with -1, the list gives it up.</summary>
    [Saved]
    public LoopScrollEvent OnUnitRecycle { get; set; } = new();

    /// <summary>Never called; kept for the scripts that set it.</summary>
    [Saved]
    public LoopScrollEvent OnUnitDestroy { get; set; } = new();

    [LuaVisible(false)]
    public int StartLine => CountLines(_shownStart);

    [LuaVisible(false)]
    public int CurrentLines => CountLines(_shownEnd - _shownStart);

    [LuaVisible(false)]
    public int TotalLines => CountLines(totalCount);

    /// <summary>0 horizontal, 1 vertical.</summary>
    private protected abstract int Axis { get; }

    private protected override float RubberFactor => rubberScale;

    /// <param name="mode">1 shows the first entries, 2 stays where it is, 3 fills the shown entries again.</param>
    public void SetDataCount(int count, int mode)
    {
        totalCount = count;
        _hasNewContent = true;
        if (mode == 1)
        {
            // The list may still be on its way to one of the former entries.
            StopAllTasks();
            RefillCells();
            return;
        }

        if (mode is not (2 or 3) || TryFillNext() || TryPostpone(() => SetDataCount(totalCount, mode)))
            return;

        if (mode == 2)
            RefillInPlace();
        else if (IsActive())
            RefreshAll();
        else
            _nextFilling = () => SetDataCount(totalCount, 3);
    }

    /// <summary>The first entry that has an object.</summary>
    public int GetShowStart() => _shownStart;

    /// <summary>The last entry that has an object.</summary>
    public int GetShowEnd() => _shownEnd == 0 ? 0 : _shownEnd - 1;

    public bool IsShowStart() => _shownStart == 0;

    public bool IsShowEnd() => _shownEnd == totalCount;

    [LuaVisible(false)]
    public int GetChildCount() => content == null ? 0 : content.ChildCount;

    [LuaVisible(false)]
    public Transform GetChild(int index) => content!.GetChild(index);

    [LuaVisible(false)]
    public SceneObject GetChildObj(int index) => content!.GetChild(index).SceneObject;

    /// <summary>Tells the scripts that the idle objects are given up; the list itself stays.</summary>
    public new void Destroy()
    {
        while (_pool.GetStack().TryPop(out var idle))
            OnUnitRecycle?.Invoke(idle, -1);
    }

    /// <summary>Where a point lies on the list's way; it grows as the list scrolls on.</summary>
    private protected abstract float GetDimension(Vector2 vector);

    /// <summary>The content's move for a way along the list.</summary>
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

        if (entries.ChildCount > 0 && !LoopScrollPool.IsIn(Transform))
            _pool.Init(Transform, entries.GetChild(0).SceneObject);
        else
            _pool.InitWithContent(Transform, entries);

        // Its last entries don't come into view by themselves. Scripts still have this frame to add their listeners.
        if (reverseDirection)
            _nextFilling = () => RefillCells();
    }

    private protected override void TellValueChanged(Vector2 position) => onValueChanged?.Invoke(position);

    private int CountLines(int entries) => (entries + EntriesPerLine - 1) / EntriesPerLine;
}
