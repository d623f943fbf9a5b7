namespace Platform;

/// <summary>Places children one after the other.</summary>
public abstract class LineLayoutGroup : LayoutGroup
{
    /// <summary>The room between two children.</summary>
    [Saved]
    public float Spacing
    {
        get;
        set => Set(ref field, value);
    }

    /// <summary>Whether the group sets the children's widths; otherwise they keep their own.</summary>
    [Saved]
    public bool ControlsWidth
    {
        get;
        set => Set(ref field, value);
    }
        = true;

    [Saved]
    public bool ControlsHeight
    {
        get;
        set => Set(ref field, value);
    }
        = true;

    /// <summary>Whether the children share all room that is left.</summary>
    [Saved]
    public bool ExpandsWidth
    {
        get;
        set => Set(ref field, value);
    }

    [Saved]
    public bool ExpandsHeight
    {
        get;
        set => Set(ref field, value);
    }

    /// <summary>The axis that the children follow each other on.</summary>
    private protected abstract int Axis { get; }

    public override void CalculateLayoutInputHorizontal()
    {
        base.CalculateLayoutInputHorizontal();
        Calculate(0);
    }

    public override void CalculateLayoutInputVertical() => Calculate(1);

    protected override void PlaceHorizontally() => SetLayout(0);

    protected override void PlaceVertically() => SetLayout(1);

    private void Calculate(int axis)
    {
        var (min, preferred, flexible) = (0f, 0f, 0f);
        foreach (var child in Children)
        {
            var (childMin, childPreferred, childFlexible) = GetWishes(child, axis);
            if (axis == Axis)
            {
                min += childMin + Spacing;
                preferred += childPreferred + Spacing;
                flexible += childFlexible;
            }
            else
            {
                min = Math.Max(min, childMin);
                preferred = Math.Max(preferred, childPreferred);
                flexible = Math.Max(flexible, childFlexible);
            }
        }

        var extra = Padding.Along(axis) - (axis == Axis && Children.Count > 0 ? Spacing : 0);
        SetWishes(axis, min + extra, preferred + extra, flexible);
    }

    private (float Min, float Preferred, float Flexible) GetWishes(UIRect child, int axis)
    {
        var expands = (axis == 0 ? ExpandsWidth : ExpandsHeight) ? 1 : 0;
        if (!(axis == 0 ? ControlsWidth : ControlsHeight))
        {
            var size = child.Rect.Size[axis];
            return (size, size, expands);
        }

        return (Layout.GetMinSize(child, axis), Layout.GetPreferredSize(child, axis),
            Math.Max(Layout.GetFlexibleSize(child, axis), expands));
    }

    private void SetLayout(int axis)
    {
        if (axis == Axis)
            SetLine(axis);
        else
            SetAcross(axis);
    }

    private void SetAcross(int axis)
    {
        var room = UIRect.Rect.Size[axis] - Padding.Along(axis);
        var controls = axis == 0 ? ControlsWidth : ControlsHeight;
        foreach (var child in Children)
        {
            var (min, preferred, flexible) = GetWishes(child, axis);
            var needed = Math.Clamp(room, min, Math.Max(min, flexible > 0 ? room : preferred));
            var size = controls ? needed : child.Rect.Size[axis];
            Place(child, axis, GetStart(axis, size), size);
        }
    }

    /// <summary>
    /// Too little room is taken from what the children would like, down to their smallest sizes; what is left over goes to
    /// those that stretch.
    /// </summary>
    private void SetLine(int axis)
    {
        var (min, preferred, flexible) = axis == 0
            ? (minWidth, preferredWidth, flexibleWidth)
            : (minHeight, preferredHeight, flexibleHeight);
        var size = UIRect.Rect.Size[axis];
        var part = preferred > min ? Math.Clamp((size - min) / (preferred - min), 0, 1) : 0;
        var share = flexible > 0 && size > preferred ? (size - preferred) / flexible : 0;
        var controls = axis == 0 ? ControlsWidth : ControlsHeight;
        var place = share > 0 ? Padding.Before(axis) : GetStart(axis, preferred - Padding.Along(axis));
        if (size < preferred)
            place = Padding.Before(axis);

        foreach (var child in Children)
        {
            var (childMin, childPreferred, childFlexible) = GetWishes(child, axis);
            var room = float.Lerp(childMin, childPreferred, part) + childFlexible * share;
            var own = controls ? room : child.Rect.Size[axis];
            Place(child, axis, place + (room - own) * ShareOf(axis), own);
            place += room + Spacing;
        }
    }

    private float ShareOf(int axis) => (axis == 0 ? (int)ChildAlignment % 3 : (int)ChildAlignment / 3) / 2f;
}
