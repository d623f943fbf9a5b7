namespace Platform;

/// <summary>Base class of components that place their object's children.</summary>
public abstract class LayoutGroup : UIComponent, ILayoutElement, ILayoutGroup
{
    private readonly float[] _minSizes = new float[2];
    private readonly float[] _preferredSizes = new float[2];
    private readonly float[] _flexibleSizes = new float[2];
    private Vector2 _laidOutSize;

    [Saved]
    public Padding Padding
    {
        get;
        set => SetField(ref field, value);
    }

    /// <summary>Position of the children if there is more space than they need.</summary>
    [Saved]
    public TextAlignment ChildAlignment
    {
        get;
        set => SetField(ref field, value);
    }

    public float minWidth => _minSizes[0];

    public float preferredWidth => _preferredSizes[0];

    public float flexibleWidth => _flexibleSizes[0];

    public float minHeight => _minSizes[1];

    public float preferredHeight => _preferredSizes[1];

    public float flexibleHeight => _flexibleSizes[1];

    public int layoutPriority => 0;

    /// <summary>The children that take part in the layout, in order.</summary>
    protected List<UIRect> Children { get; } = [];

    public virtual void CalculateLayoutInputHorizontal()
    {
        Children.Clear();
        for (var i = 0; i < UIRect.ChildCount; i++)
        {
            if (UIRect.GetChild(i) is UIRect child && child.SceneObject.ActiveSelf && !IsIgnored(child))
                Children.Add(child);
        }
    }

    public abstract void CalculateLayoutInputVertical();

    void ILayoutController.SetLayoutHorizontal() => PlaceChildrenHorizontally();

    void ILayoutController.SetLayoutVertical()
    {
        PlaceChildrenVertically();
        _laidOutSize = UIRect.Rect.Size;
    }

    protected internal override void OnEnabled() => MarkForRebuild();

    protected internal override void OnDisabled() => MarkForRebuild();

    protected internal override void OnRectChanged()
    {
        // If a layout pass has set this size, the children are already placed for it.
        if (UIRect.Rect.Size != _laidOutSize)
            MarkForRebuild();
    }

    protected abstract void PlaceChildrenHorizontally();

    protected abstract void PlaceChildrenVertically();

    /// <summary>Stores the sizes that all children need together, for the parent's layout.</summary>
    protected void SetLayoutInput(int axis, float minSize, float preferredSize, float flexibleSize)
    {
        _minSizes[axis] = minSize;
        _preferredSizes[axis] = Math.Max(minSize, preferredSize);
        _flexibleSizes[axis] = flexibleSize;
    }

    /// <summary>Returns the first child's distance from the left or top edge, if all children together need the given size.</summary>
    protected float GetStartOffset(int axis, float contentSize)
    {
        var unusedSpace = UIRect.Rect.Size[axis] - contentSize - Padding.GetTotal(axis);
        return Padding.GetStart(axis) + unusedSpace * GetAlignmentFraction(axis);
    }

    /// <summary>Returns the fraction of unused space that goes before the children: 0, 0.5 or 1.</summary>
    private protected float GetAlignmentFraction(int axis) => (axis == 0 ? (int)ChildAlignment % 3 : (int)ChildAlignment / 3) / 2f;

    /// <summary>Places a child at a distance from the left or top edge.</summary>
    protected static void PlaceChild(UIRect child, int axis, float offset, float size) =>
        child.SetInset(axis == 0 ? RectEdge.Left : RectEdge.Top, offset, size);

    protected void SetField<T>(ref T field, T value)
    {
        if (TrySetField(ref field, value))
            MarkForRebuild();
    }

    private protected void MarkForRebuild()
    {
        if (IsCreated)
            Layout.MarkForRebuild(UIRect);
    }

    private protected static bool IsIgnored(UIRect child)
    {
        var components = child.SceneObject.Components;
        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] is ILayoutIgnorer { IgnoreLayout: true } && components[i].IsActiveAndEnabled)
                return true;
        }

        return false;
    }
}
