/*
 * Measures and places children along both axes. The subclass picks the main axis, on which sizes
 * add up; on the other axis the largest child counts. The horizontal input step fills the
 * inherited list of children that the later steps use, so the steps must run in the order that
 * LayoutPass keeps. GetLayoutInput supplies the sizes of a child for both measuring and placing.
 */
namespace Platform;

/// <summary>Places children in a row or a column.</summary>
public abstract class LineLayoutGroup : LayoutGroup
{
    [Saved]
    public float Spacing
    {
        get;
        set => SetField(ref field, value);
    }

    /// <summary>Whether the group sets the widths of the children. Otherwise they keep their own.</summary>
    [Saved]
    public bool ControlsWidth
    {
        get;
        set => SetField(ref field, value);
    }
        = true;

    [Saved]
    public bool ControlsHeight
    {
        get;
        set => SetField(ref field, value);
    }
        = true;

    /// <summary>Whether all remaining width is distributed among the children.</summary>
    [Saved]
    public bool ExpandsWidth
    {
        get;
        set => SetField(ref field, value);
    }

    [Saved]
    public bool ExpandsHeight
    {
        get;
        set => SetField(ref field, value);
    }

    /// <summary>0 for horizontal, 1 for vertical.</summary>
    private protected abstract int MainAxis { get; }

    public override void CalculateLayoutInputHorizontal()
    {
        base.CalculateLayoutInputHorizontal();
        CalculateLayoutInput(0);
    }

    public override void CalculateLayoutInputVertical() => CalculateLayoutInput(1);

    /// <summary>Requests a layout pass if a child has changed a size that the group doesn't set, since the other children must move.</summary>
    internal void OnChildResized(UIRect child)
    {
        // MeasuredSize holds what the last measurement saw. Axes that the group controls are left
        // out, so that sizes it sets itself don't request another pass.
        var (size, measured) = (child.Rect.Size, child.MeasuredSize);
        var hasNewSize = (!ControlsWidth && size.X != measured.X) || (!ControlsHeight && size.Y != measured.Y);
        if (hasNewSize && !IsIgnored(child))
            MarkForRebuild();
    }

    protected override void PlaceChildrenHorizontally() => PlaceChildren(0);

    protected override void PlaceChildrenVertically() => PlaceChildren(1);

    private void CalculateLayoutInput(int axis)
    {
        var (min, preferred, flexible) = (0f, 0f, 0f);
        foreach (var child in Children)
        {
            // Only the current axis is updated, since widths and heights are measured in separate
            // walks.
            var measured = child.MeasuredSize;
            measured[axis] = child.Rect.Size[axis];
            child.MeasuredSize = measured;

            var (childMin, childPreferred, childFlexible) = GetLayoutInput(child, axis);
            if (axis == MainAxis)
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

        // Each child has added one Spacing, but there is one gap fewer than children. Three
        // children of 50 with a Spacing of 10 and no padding need 3 * 60 - 10 = 170. Without
        // children, only the padding remains.
        var extra = Padding.GetTotal(axis) - (axis == MainAxis && Children.Count > 0 ? Spacing : 0);
        SetLayoutInput(axis, min + extra, preferred + extra, flexible);
    }

    private (float Min, float Preferred, float Flexible) GetLayoutInput(UIRect child, int axis)
    {
        var expands = (axis == 0 ? ExpandsWidth : ExpandsHeight) ? 1 : 0;
        if (!(axis == 0 ? ControlsWidth : ControlsHeight))
        {
            // Minimum and preferred size are equal, so the child's slot can't shrink below the
            // size it keeps. Expanding only adds room around it.
            var size = child.Rect.Size[axis];
            return (size, size, expands);
        }

        return (Layout.GetMinSize(child, axis), Layout.GetPreferredSize(child, axis),
            Math.Max(Layout.GetFlexibleSize(child, axis), expands));
    }

    private void PlaceChildren(int axis)
    {
        if (axis == MainAxis)
            PlaceAlongMainAxis(axis);
        else
            PlaceAlongCrossAxis(axis);
    }

    private void PlaceAlongCrossAxis(int axis)
    {
        var space = UIRect.Rect.Size[axis] - Padding.GetTotal(axis);
        var controls = axis == 0 ? ControlsWidth : ControlsHeight;
        foreach (var child in Children)
        {
            var (min, preferred, flexible) = GetLayoutInput(child, axis);
            // A flexible child fills the space, others stop at their preferred size, and none goes
            // below its minimum. With a minimum of 50 and a preferred size of 120, a space of 200
            // gives 120, or 200 if flexible, and a space of 30 gives 50. The inner Max matters
            // because Math.Clamp throws if the upper limit is below the lower one.
            var needed = Math.Clamp(space, min, Math.Max(min, flexible > 0 ? space : preferred));
            var size = controls ? needed : child.Rect.Size[axis];
            PlaceChild(child, axis, GetStartOffset(axis, size), size);
        }
    }

    /// <summary>
    /// If there isn't enough space, the children shrink from their preferred to their minimum sizes. Remaining space goes to the flexible
    /// children.
    /// </summary>
    private void PlaceAlongMainAxis(int axis)
    {
        var (min, preferred, flexible) = axis == 0
            ? (minWidth, preferredWidth, flexibleWidth)
            : (minHeight, preferredHeight, flexibleHeight);
        var size = UIRect.Rect.Size[axis];
        // How far the children get from minimum (0) to preferred size (1). With totals of 100 and
        // 200 and a size of 150, it is 0.5, so a child with 40 and 80 gets 60. Equal totals would
        // divide by zero; 0 is right there, as both sizes are the same.
        var fraction = preferred > min ? Math.Clamp((size - min) / (preferred - min), 0, 1) : 0;
        // With a size of 300, a preferred total of 200 and 4 shares, each share is worth 25.
        var spacePerShare = flexible > 0 && size > preferred ? (size - preferred) / flexible : 0;
        var controls = axis == 0 ? ControlsWidth : ControlsHeight;
        // Flexible children use up the remaining space, which leaves nothing to align.
        // GetStartOffset accounts for the padding itself, so it is subtracted here.
        var position = spacePerShare > 0 ? Padding.GetStart(axis) : GetStartOffset(axis, preferred - Padding.GetTotal(axis));
        // The unused space is negative here, and centering or end alignment would move the first
        // child in front of the padding.
        if (size < preferred)
            position = Padding.GetStart(axis);

        foreach (var child in Children)
        {
            var (childMin, childPreferred, childFlexible) = GetLayoutInput(child, axis);
            var space = float.Lerp(childMin, childPreferred, fraction) + childFlexible * spacePerShare;
            var childSize = controls ? space : child.Rect.Size[axis];
            // A child that keeps its own size is aligned within its slot: 60 centered in 100
            // starts 20 further on. The position then advances by the slot, not by the child's
            // size.
            PlaceChild(child, axis, position + (space - childSize) * GetAlignmentFraction(axis), childSize);
            position += space + Spacing;
        }
    }
}
