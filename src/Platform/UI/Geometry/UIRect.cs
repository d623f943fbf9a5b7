namespace Platform;

/// <summary>
/// Transform of a UI element: a rectangle that is anchored to fractions of its parent's rectangle. Positions refer to the pivot, with
/// y up.
/// </summary>
public sealed class UIRect : Transform
{
    private Vector2 _anchorMin = new(0.5f);
    private Vector2 _anchorMax = new(0.5f);
    private Vector2 _pivot = new(0.5f);
    private Vector2 _sizeDelta = new(100);
    private Vector2 _anchoredPosition;
    private Rect _rect = new(-50, -50, 100, 100);
    private Transform? _previousParent;

    /// <summary>Whether the anchored position is valid. A new rectangle computes it from its local position.</summary>
    private bool _hasAnchoredPosition;

    /// <summary>Where the lower left corner is anchored, as a fraction of the parent's size.</summary>
    [Saved]
    public Vector2 AnchorMin
    {
        get => _anchorMin;
        set => SetField(ref _anchorMin, value);
    }

    /// <summary>Where the upper right corner is anchored, as a fraction of the parent's size.</summary>
    [Saved]
    public Vector2 AnchorMax
    {
        get => _anchorMax;
        set => SetField(ref _anchorMax, value);
    }

    /// <summary>Origin of the local space, as a fraction of the rectangle's size.</summary>
    [Saved]
    public Vector2 Pivot
    {
        get => _pivot;
        set
        {
            var isSame = value == _pivot;
            SetField(ref _pivot, value);

            // Changing the pivot moves the rectangle, so a layout group must place it again.
            if (!isSame && IsRunning && Parent is UIRect parent)
                Layout.MarkForRebuild(parent);
        }
    }

    /// <summary>Size of the rectangle minus the distance between its anchors.</summary>
    [Saved]
    public Vector2 SizeDelta
    {
        get => _sizeDelta;
        set => SetField(ref _sizeDelta, value);
    }

    /// <summary>Position of the pivot, relative to the corresponding point between the anchors.</summary>
    [Saved]
    public Vector2 AnchoredPosition
    {
        get => _anchoredPosition;
        set => SetField(ref _anchoredPosition, value);
    }

    public Vector3 AnchoredPosition3D
    {
        get => new(_anchoredPosition, LocalPosition.Z);
        set
        {
            SetLayoutPosition(LocalPosition with { Z = value.Z });
            AnchoredPosition = new Vector2(value.X, value.Y);
        }
    }

    /// <summary>Position of the lower left corner, relative to its anchor.</summary>
    public Vector2 OffsetMin
    {
        get => _anchoredPosition - _sizeDelta * _pivot;
        set => SetOffsets(value, OffsetMax);
    }

    /// <summary>Position of the upper right corner, relative to its anchor.</summary>
    public Vector2 OffsetMax
    {
        get => _anchoredPosition + _sizeDelta * (Vector2.One - _pivot);
        set => SetOffsets(OffsetMin, value);
    }

    /// <summary>The rectangle in local space, where the pivot is at the origin.</summary>
    public Rect Rect => _rect;

    /// <summary>The properties that a layout component sets automatically.</summary>
    public DrivenProperties DrivenProperties { get; internal set; }

    /// <summary>The enabled canvas on the same object, or null.</summary>
    internal Canvas? Canvas { get; set; }

    /// <summary>The size that the parent's row or column measured in its last layout.</summary>
    internal Vector2 MeasuredSize { get; set; }

    /// <summary>Whether the components are already queued to be notified of the new size.</summary>
    internal bool IsResizeQueued { get; set; }

    /// <summary>Whether the rectangle is already queued for a layout pass.</summary>
    internal bool IsLayoutQueued { get; set; }

    private Rect ParentRect => Parent is UIRect parent ? parent._rect : default;

    /// <summary>Sets the size on one axis without changing the anchors.</summary>
    /// <param name="axis">0 for horizontal, 1 for vertical.</param>
    public void SetSize(int axis, float size)
    {
        var anchorDistance = ParentRect.Size[axis] * (_anchorMax[axis] - _anchorMin[axis]);
        var delta = _sizeDelta;
        delta[axis] = size - anchorDistance;
        SizeDelta = delta;
    }

    /// <summary>
    /// Anchors the rectangle to an edge of the parent. The inset and the size are measured at a right angle to that edge.
    /// </summary>
    public void SetInset(RectEdge edge, float inset, float size)
    {
        var axis = edge is RectEdge.Left or RectEdge.Right ? 0 : 1;
        var isFar = edge is RectEdge.Right or RectEdge.Top;
        _anchorMin[axis] = _anchorMax[axis] = isFar ? 1 : 0;
        _sizeDelta[axis] = size;
        _anchoredPosition[axis] = isFar ? -inset - size * (1 - _pivot[axis]) : inset + size * _pivot[axis];
        RecalculateRect();
    }

    /// <summary>Sets the anchors and the corners' offsets from them in one step.</summary>
    public void Stretch(Vector2 anchorMin, Vector2 anchorMax, Vector2 offsetMin, Vector2 offsetMax)
    {
        _anchorMin = anchorMin;
        _anchorMax = anchorMax;
        SetOffsets(offsetMin, offsetMax);
    }

    /// <summary>Returns the corners in local space: lower left, upper left, upper right, lower right.</summary>
    public void GetLocalCorners(Span<Vector3> corners)
    {
        corners[0] = new Vector3(_rect.x, _rect.y, 0);
        corners[1] = new Vector3(_rect.x, _rect.YMax, 0);
        corners[2] = new Vector3(_rect.XMax, _rect.YMax, 0);
        corners[3] = new Vector3(_rect.XMax, _rect.y, 0);
    }

    /// <summary>Returns the corners in world space: lower left, upper left, upper right, lower right.</summary>
    public void GetWorldCorners(Span<Vector3> corners)
    {
        GetLocalCorners(corners);
        var toWorld = LocalToWorld;
        for (var i = 0; i < 4; i++)
            corners[i] = Vector3.Transform(corners[i], toWorld);
    }

    /// <summary>Returns the bounding rectangle in the local space of another object.</summary>
    public Rect GetBoundsIn(Transform space)
    {
        var bounds = Bounds2D.FromUIRect(this, space);
        return new Rect(bounds.Min.X, bounds.Min.Y, bounds.Size.X, bounds.Size.Y);
    }

    /// <summary>Mirrors the rectangle's placement in its parent on one axis. The children aren't mirrored.</summary>
    /// <param name="axis">0 for horizontal, 1 for vertical.</param>
    public void Mirror(int axis)
    {
        var (min, max) = (_anchorMin[axis], _anchorMax[axis]);
        _anchorMin[axis] = 1 - max;
        _anchorMax[axis] = 1 - min;
        _pivot[axis] = 1 - _pivot[axis];
        _anchoredPosition[axis] = -_anchoredPosition[axis];
        RecalculateRect();
    }

    /// <summary>Adds a child that fills this rectangle, in front of the other children.</summary>
    internal UIRect AddStretchedChild(string name)
    {
        var rect = new SceneObject(name) { Layer = SceneObject.Layer }.AddComponent<UIRect>();
        rect.SetParent(this, keepWorldPosition: false);
        rect.Stretch(Vector2.Zero, Vector2.One, Vector2.Zero, Vector2.Zero);
        return rect;
    }

    protected internal override void OnEnabled() => OnEnabledChanged();

    protected internal override void OnDisabled() => OnEnabledChanged();

    private protected override void OnLocalPositionSet()
    {
        // The local position in a template was computed for another parent, so only the anchors count.
        if (SceneObject.IsTemplate)
            RecalculateRect();
        else
            UpdateAnchoredPosition();
    }

    private protected override void OnParentChanged()
    {
        UISystem.MarkTreeChanged(_previousParent);
        var scale = GetCanvasScaleFactor(_previousParent);
        _previousParent = Parent;
        UISystem.MarkTreeChanged(this);
        if (GetCanvasScaleFactor(Parent) != scale)
            Canvas.NotifyScaleFactorChanged(this);
        if (_hasAnchoredPosition || SceneObject.IsTemplate)
        {
            RecalculateRect();
            return;
        }

        UpdateAnchoredPosition();
        RecalculateRect();
        RecalculateChildRects();
    }

    private protected override void OnChildrenChanged()
    {
        UISystem.MarkTreeChanged(this);
        Layout.MarkForRebuild(this);
    }

    private void SetField(ref Vector2 field, Vector2 value)
    {
        if (field == value && _hasAnchoredPosition)
            return;

        field = value;
        RecalculateRect();
    }

    private void SetOffsets(Vector2 min, Vector2 max)
    {
        _sizeDelta = max - min;
        _anchoredPosition = min + _sizeDelta * _pivot;
        RecalculateRect();
    }

    /// <summary>Computes the rectangle and its position. If its size has changed, also updates the children.</summary>
    private void RecalculateRect()
    {
        _hasAnchoredPosition = true;
        var outer = ParentRect;
        var size = outer.Size * (_anchorMax - _anchorMin) + _sizeDelta;
        var position = GetAnchorPoint(outer) + _anchoredPosition;
        var local = LocalPosition;
        if (position.X != local.X || position.Y != local.Y)
            SetLayoutPosition(new Vector3(position, local.Z));

        var corner = -_pivot * size;
        var rect = new Rect(corner.X, corner.Y, size.X, size.Y);
        if (rect == _rect)
            return;

        _rect = rect;
        if (IsRunning)
            Engine.Current.UI.MarkResized(this);
        RecalculateChildRects();
    }

    private void RecalculateChildRects()
    {
        for (var i = 0; i < ChildCount; i++)
        {
            if (GetChild(i) is UIRect child)
                child.RecalculateRect();
        }
    }

    private Vector2 GetAnchorPoint(Rect parentRect) =>
        parentRect.Position + parentRect.Size * (_anchorMin + (_anchorMax - _anchorMin) * _pivot);

    private void OnEnabledChanged()
    {
        UISystem.MarkTreeChanged(this);
        if (Parent is UIRect parent)
            Layout.MarkForRebuild(parent);
    }

    /// <summary>Returns the scale factor of the nearest canvas, or 0 if there is none.</summary>
    private static float GetCanvasScaleFactor(Transform? transform) =>
        UISystem.FindCanvas(transform) is Canvas canvas ? canvas.ScaleFactor : 0;

    private void UpdateAnchoredPosition()
    {
        var local = LocalPosition;
        _anchoredPosition = new Vector2(local.X, local.Y) - GetAnchorPoint(ParentRect);
        _hasAnchoredPosition = true;
    }
}

public enum RectEdge
{
    Left,
    Right,
    Top,
    Bottom,
}
