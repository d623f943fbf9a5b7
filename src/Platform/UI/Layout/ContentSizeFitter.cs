/*
 * Sets the width and height of its own rectangle from the sizes that Layout reports for it, one
 * axis at a time. Changed modes and enabling only request a layout pass, which then calls the two
 * SetLayout methods.
 */
namespace Platform;

/// <summary>Resizes its object to the minimum or preferred size of its content.</summary>
public sealed class ContentSizeFitter : UIComponent, ILayoutSelfController
{
    [Saved]
    public FitMode HorizontalFit
    {
        get;
        set
        {
            field = value;
            MarkForRebuild();
        }
    }

    [Saved]
    public FitMode VerticalFit
    {
        get;
        set
        {
            field = value;
            MarkForRebuild();
        }
    }

    void ILayoutController.SetLayoutHorizontal() => FitAxis(0, HorizontalFit);

    /// <summary>
    /// The preferred height of wrapped text depends on its current width, so the width must be
    /// fitted before this.
    /// </summary>
    void ILayoutController.SetLayoutVertical() => FitAxis(1, VerticalFit);

    protected internal override void OnEnabled() => MarkForRebuild();

    private void FitAxis(int axis, FitMode mode)
    {
        if (mode != FitMode.Unconstrained)
            UIRect.SetSize(axis, mode == FitMode.MinSize ? Layout.GetMinSize(UIRect, axis) : Layout.GetPreferredSize(UIRect, axis));
    }

    private void MarkForRebuild()
    {
        if (IsRunning)
            Layout.MarkForRebuild(UIRect);
    }
}

public enum FitMode
{
    /// <summary>Keeps the current size.</summary>
    Unconstrained,
    MinSize,
    PreferredSize,
}
