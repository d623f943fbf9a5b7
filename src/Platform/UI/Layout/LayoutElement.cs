/*
 * Holds layout sizes set by hand, which Layout reads through ILayoutElement. The default priority
 * of 1 beats the 0 of layout groups, but Layout skips negative values, so each size left at -1
 * falls back on its own to the object's other components. The setters share SetField, which
 * requests a layout pass.
 */
namespace Platform;

/// <summary>
/// Overrides the sizes that other components on its object request from the layout. A value of -1 overrides nothing.
/// </summary>
public sealed class LayoutElement : UIComponent, ILayoutElement, ILayoutIgnorer
{
    /// <summary>Whether the parent's layout skips this object.</summary>
    [Saved]
    public bool IgnoreLayout
    {
        get;
        set => SetField(ref field, value);
    }

    [Saved]
    public float minWidth
    {
        get;
        set => SetField(ref field, value);
    }
        = -1;

    [Saved]
    public float minHeight
    {
        get;
        set => SetField(ref field, value);
    }
        = -1;

    [Saved]
    public float preferredWidth
    {
        get;
        set => SetField(ref field, value);
    }
        = -1;

    [Saved]
    public float preferredHeight
    {
        get;
        set => SetField(ref field, value);
    }
        = -1;

    [Saved]
    public float flexibleWidth
    {
        get;
        set => SetField(ref field, value);
    }
        = -1;

    [Saved]
    public float flexibleHeight
    {
        get;
        set => SetField(ref field, value);
    }
        = -1;

    [Saved]
    public int layoutPriority
    {
        get;
        set => SetField(ref field, value);
    }
        = 1;

    protected internal override void OnEnabled() => Layout.MarkForRebuild(UIRect);

    /// <summary>
    /// Layout and LayoutGroup skip components that aren't active and enabled, so from now on the
    /// sizes and IgnoreLayout no longer count.
    /// </summary>
    protected internal override void OnDisabled() => Layout.MarkForRebuild(UIRect);

    private void SetField<T>(ref T field, T value)
    {
        if (TrySetField(ref field, value) && IsRunning)
            Layout.MarkForRebuild(UIRect);
    }
}
