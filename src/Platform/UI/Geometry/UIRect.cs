namespace Platform;

/// <summary>
/// The place of a screen element: a rectangle that is tied to fractions of its parent's rectangle. Positions count from
/// the pivot, y up.
/// </summary>
public sealed partial class UIRect : Transform
{
    private Vector2 _anchorMin = new(0.5f);
    private Vector2 _anchorMax = new(0.5f);
    private Vector2 _pivot = new(0.5f);
    private Vector2 _sizeDelta = new(100);
    private Vector2 _anchoredPosition;
    private Rect _rect = new(-50, -50, 100, 100);
    private Transform? _knownParent;
    private bool _isPlaced;

    /// <summary>The parent's fraction that the lower left corner is tied to.</summary>
    [Saved]
    public Vector2 AnchorMin
    {
        get => _anchorMin;
        set => Set(ref _anchorMin, value);
    }

    /// <summary>The parent's fraction that the upper right corner is tied to.</summary>
    [Saved]
    public Vector2 AnchorMax
    {
        get => _anchorMax;
        set => Set(ref _anchorMax, value);
    }

    /// <summary>The fraction of the rectangle that is its own origin.</summary>
    [Saved]
    public Vector2 Pivot
    {
        get => _pivot;
        set => Set(ref _pivot, value);
    }

    /// <summary>How much larger the rectangle is than the space between its anchors.</summary>
    [Saved]
    public Vector2 SizeDelta
    {
        get => _sizeDelta;
        set => Set(ref _sizeDelta, value);
    }

    /// <summary>The pivot's distance from the anchors' own pivot point.</summary>
    [Saved]
    public Vector2 AnchoredPosition
    {
        get => _anchoredPosition;
        set => Set(ref _anchoredPosition, value);
    }

    public Vector3 AnchoredPosition3D
    {
        get => new(_anchoredPosition, LocalPosition.Z);
        set
        {
            PlaceLocally(LocalPosition with { Z = value.Z });
            AnchoredPosition = new Vector2(value.X, value.Y);
        }
    }

    /// <summary>The lower left corner, seen from the lower anchor.</summary>
    public Vector2 OffsetMin
    {
        get => _anchoredPosition - _sizeDelta * _pivot;
        set => SetOffsets(value, OffsetMax);
    }

    /// <summary>The upper right corner, seen from the upper anchor.</summary>
    public Vector2 OffsetMax
    {
        get => _anchoredPosition + _sizeDelta * (Vector2.One - _pivot);
        set => SetOffsets(OffsetMin, value);
    }

    /// <summary>The rectangle in its own space, with the pivot at the origin.</summary>
    public Rect Rect => _rect;

    /// <summary>What a component sets by itself, so that other code need not.</summary>
    public DrivenProperties Driven { get; internal set; }

    /// <summary>The running canvas on the same object.</summary>
    internal Canvas? Canvas { get; set; }

    /// <summary>Whether the new size is noted and its components will hear of it.</summary>
    internal bool IsResizeKnown { get; set; }

    /// <summary>Whether a layout pass over the rectangle is on its way.</summary>
    internal bool IsLayoutKnown { get; set; }

    private Rect ParentRect => Parent is UIRect parent ? parent._rect : default;

    /// <summary>Gives one axis a size and keeps the anchors.</summary>
    /// <param name="axis">0 horizontal, 1 vertical.</param>
    public void SetSize(int axis, float size)
    {
        var outer = ParentRect.Size[axis] * (_anchorMax[axis] - _anchorMin[axis]);
        var delta = _sizeDelta;
        delta[axis] = size - outer;
        SizeDelta = delta;
    }

    /// <summary>Ties one axis to an edge of the parent, at a distance inwards and with a size.</summary>
    public void SetInset(RectEdge edge, float inset, float size)
    {
        var axis = edge is RectEdge.Left or RectEdge.Right ? 0 : 1;
        var isFar = edge is RectEdge.Right or RectEdge.Top;
        _anchorMin[axis] = _anchorMax[axis] = isFar ? 1 : 0;
        _sizeDelta[axis] = size;
        _anchoredPosition[axis] = isFar ? -inset - size * (1 - _pivot[axis]) : inset + size * _pivot[axis];
        Place();
    }

    /// <summary>Sets all that ties the rectangle in one go.</summary>
    public void Stretch(Vector2 anchorMin, Vector2 anchorMax, Vector2 offsetMin, Vector2 offsetMax)
    {
        _anchorMin = anchorMin;
        _anchorMax = anchorMax;
        SetOffsets(offsetMin, offsetMax);
    }

    /// <summary>Adds an object that fills this rectangle, in front of the others in it.</summary>
    internal UIRect AddFilling(string name)
    {
        var rect = new SceneObject(name) { Layer = SceneObject.Layer }.AddComponent<UIRect>();
        rect.SetParent(this, keepWorldPlace: false);
        rect.Stretch(Vector2.Zero, Vector2.One, Vector2.Zero, Vector2.Zero);
        return rect;
    }

    private void Set(ref Vector2 field, Vector2 value)
    {
        if (field == value && _isPlaced)
            return;

        field = value;
        Place();
    }

    private void SetOffsets(Vector2 min, Vector2 max)
    {
        _sizeDelta = max - min;
        _anchoredPosition = min + _sizeDelta * _pivot;
        Place();
    }

    /// <summary>Works out rectangle and position, and those of the children that follow.</summary>
    private void Place()
    {
        _isPlaced = true;
        var outer = ParentRect;
        var size = outer.Size * (_anchorMax - _anchorMin) + _sizeDelta;
        var position = AnchorPoint(outer) + _anchoredPosition;
        var local = LocalPosition;
        if (position.X != local.X || position.Y != local.Y)
            PlaceLocally(new Vector3(position, local.Z));

        var corner = -_pivot * size;
        var rect = new Rect(corner.X, corner.Y, size.X, size.Y);
        if (rect == _rect)
            return;

        _rect = rect;
        if (IsRunning)
            Engine.Current.Ui.MarkResized(this);
        PlaceChildren();
    }

    private void PlaceChildren()
    {
        for (var i = 0; i < ChildCount; i++)
        {
            if (GetChild(i) is UIRect child)
                child.Place();
        }
    }

    private Vector2 AnchorPoint(Rect outer) =>
        outer.Position + outer.Size * (_anchorMin + (_anchorMax - _anchorMin) * _pivot);

    private protected override void OnLocalPositionSet()
    {
        // What a template stores as local position was worked out for another parent; the anchors hold.
        if (SceneObject.IsTemplate)
            Place();
        else
            TakeLocalPosition();
    }

    private protected override void OnParentChanged()
    {
        UiSystem.MarkTreeChanged(_knownParent);
        _knownParent = Parent;
        UiSystem.MarkTreeChanged(this);
        if (_isPlaced || SceneObject.IsTemplate)
        {
            Place();
            return;
        }

        TakeLocalPosition();
        Place();
        PlaceChildren();
    }

    private protected override void OnChildrenChanged()
    {
        UiSystem.MarkTreeChanged(this);
        Layout.MarkForRebuild(this);
    }

    protected internal override void OnEnabled() => MarkCameOrWent();

    protected internal override void OnDisabled() => MarkCameOrWent();

    private void MarkCameOrWent()
    {
        UiSystem.MarkTreeChanged(this);
        if (Parent is UIRect parent)
            Layout.MarkForRebuild(parent);
    }

    private void TakeLocalPosition()
    {
        var local = LocalPosition;
        _anchoredPosition = new Vector2(local.X, local.Y) - AnchorPoint(ParentRect);
        _isPlaced = true;
    }
}
