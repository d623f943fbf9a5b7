namespace Platform;

/// <summary>Base class of components that place their object's children.</summary>
public abstract class LayoutGroup : UIComponent, ILayoutElement, ILayoutGroup
{
    private readonly float[] _min = new float[2];
    private readonly float[] _preferred = new float[2];
    private readonly float[] _flexible = new float[2];
    private Vector2 _laidOutSize;

    [Saved]
    public Padding Padding
    {
        get;
        set => Set(ref field, value);
    }

    /// <summary>Position of the children if there is more space than they need.</summary>
    [Saved]
    public TextAlignment ChildAlignment
    {
        get;
        set => Set(ref field, value);
    }

    public float minWidth => _min[0];

    public float preferredWidth => _preferred[0];

    public float flexibleWidth => _flexible[0];

    public float minHeight => _min[1];

    public float preferredHeight => _preferred[1];

    public float flexibleHeight => _flexible[1];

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

    void ILayoutController.SetLayoutHorizontal() => PlaceHorizontally();

    void ILayoutController.SetLayoutVertical()
    {
        PlaceVertically();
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

    protected abstract void PlaceHorizontally();

    protected abstract void PlaceVertically();

    /// <summary>Stores the sizes that all children need together, for the parent's layout.</summary>
    protected void SetLayoutInput(int axis, float min, float preferred, float flexible)
    {
        _min[axis] = min;
        _preferred[axis] = Math.Max(min, preferred);
        _flexible[axis] = flexible;
    }

    /// <summary>Returns where the first child starts, from the left or top edge, if all children together need the given size.</summary>
    protected float GetStart(int axis, float needed)
    {
        var unusedSpace = UIRect.Rect.Size[axis] - needed - Padding.Along(axis);
        return Padding.Before(axis) + unusedSpace * GetAlignment(axis);
    }

    /// <summary>Returns the fraction of unused space that goes before the children: 0, 0.5 or 1.</summary>
    private protected float GetAlignment(int axis) => (axis == 0 ? (int)ChildAlignment % 3 : (int)ChildAlignment / 3) / 2f;

    /// <summary>Places a child at a distance from the left or top edge.</summary>
    protected static void Place(UIRect child, int axis, float start, float size) =>
        child.SetInset(axis == 0 ? RectEdge.Left : RectEdge.Top, start, size);

    protected void Set<T>(ref T field, T value)
    {
        if (TrySet(ref field, value))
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
