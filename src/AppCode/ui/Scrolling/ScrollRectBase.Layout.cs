// Makes room for the scrollbars, or extends the view if they are hidden.
public abstract partial class ScrollRectBase
{
    private readonly DrivenRectTracker _drivenRectTracker = new();
    private bool _hasRebuiltLayout;
    private bool _expandsOverHorizontalScrollbar;
    private bool _expandsOverVerticalScrollbar;
    private float _horizontalScrollbarHeight;
    private float _verticalScrollbarWidth;

    public virtual void Rebuild(RebuildStage executing)
    {
        if (executing == RebuildStage.PreLayout)
        {
            UpdateCachedData();
        }
        else if (executing == RebuildStage.PostLayout)
        {
            UpdateBounds();
            UpdateScrollbars(Vector2.Zero);
            UpdatePrevData();
            _hasRebuiltLayout = true;
        }
    }

    public virtual void LayoutComplete()
    {
    }

    public virtual void GraphicUpdateComplete()
    {
    }

    public virtual void CalculateLayoutInputHorizontal()
    {
    }

    public virtual void CalculateLayoutInputVertical()
    {
    }

    /// <summary>Extends the view over the space of scrollbars that aren't needed.</summary>
    public virtual void SetLayoutHorizontal()
    {
        _drivenRectTracker.Clear();
        if (!_expandsOverHorizontalScrollbar && !_expandsOverVerticalScrollbar)
            return;

        _drivenRectTracker.Add(
            EffectiveViewport, DrivenProperties.Anchors | DrivenProperties.SizeDelta | DrivenProperties.AnchoredPosition);
        EffectiveViewport.Stretch(Vector2.Zero, Vector2.One, Vector2.Zero, Vector2.Zero);
        LayOutContent();
        if (_expandsOverVerticalScrollbar && NeedsScrolling(1))
        {
            ReserveVerticalScrollbarSpace();
            LayOutContent();
        }

        if (_expandsOverHorizontalScrollbar && NeedsScrolling(0))
        {
            EffectiveViewport.SizeDelta =
                EffectiveViewport.SizeDelta with { Y = -(_horizontalScrollbarHeight + horizontalScrollbarSpacing) };
            MeasureViewAndContent();
        }

        // The horizontal scrollbar has reduced the view's height, so the vertical one may be needed now.
        if (_expandsOverVerticalScrollbar && NeedsScrolling(1) && EffectiveViewport.SizeDelta is { X: 0, Y: < 0 })
            ReserveVerticalScrollbarSpace();
    }

    /// <summary>Shortens the scrollbars so that they don't overlap in the corner.</summary>
    public virtual void SetLayoutVertical()
    {
        if (_expandsOverVerticalScrollbar)
            StretchScrollbar(horizontalScrollbar, 0, verticalScrollbarSpacing + _verticalScrollbarWidth);
        if (_expandsOverHorizontalScrollbar)
            StretchScrollbar(verticalScrollbar, 1, horizontalScrollbarSpacing + _horizontalScrollbarHeight);
        MeasureViewAndContent();
    }

    protected override void OnRectChanged() => SetDirty();

    /// <summary>Updates the UI's layout if this view hasn't been laid out yet, because the measured rectangles depend on it.</summary>
    private protected void EnsureLayoutHasRebuilt()
    {
        var ui = Engine.Current.UI;
        if (!_hasRebuiltLayout && !ui.RebuildQueue.IsRebuildingLayout)
            ui.UpdateCanvases();
    }

    private void SetDirty()
    {
        if (IsActive())
            Layout.MarkForRebuild(UIRect);
    }

    private void SetDirtyCaching()
    {
        if (!IsActive())
            return;

        Engine.Current.UI.RebuildQueue.QueueLayout(this);
        Layout.MarkForRebuild(UIRect);
    }

    private void UpdateCachedData()
    {
        var areChildren = IsNullOrChild(EffectiveViewport) && IsNullOrChild(horizontalScrollbar) && IsNullOrChild(verticalScrollbar);
        _expandsOverHorizontalScrollbar = areChildren && horizontalScrollbar != null
            && horizontalScrollbarVisibility == ScrollbarVisibility.AutoHideAndExpandViewport;
        _expandsOverVerticalScrollbar = areChildren && verticalScrollbar != null
            && verticalScrollbarVisibility == ScrollbarVisibility.AutoHideAndExpandViewport;
        _horizontalScrollbarHeight = horizontalScrollbar == null ? 0 : horizontalScrollbar.UIRect.Rect.height;
        _verticalScrollbarWidth = verticalScrollbar == null ? 0 : verticalScrollbar.UIRect.Rect.width;
    }

    /// <summary>Whether a component is null or belongs to a direct child of this object.</summary>
    private bool IsNullOrChild(Component? component) => component == null || component.Transform.Parent == Transform;

    private void ReserveVerticalScrollbarSpace() =>
        EffectiveViewport.SizeDelta = EffectiveViewport.SizeDelta with { X = -(_verticalScrollbarWidth + verticalScrollbarSpacing) };

    private void LayOutContent()
    {
        Layout.RebuildNow(content);
        MeasureViewAndContent();
    }

    /// <summary>Stretches a scrollbar along its side of the view, except for the corner that the other scrollbar needs.</summary>
    private void StretchScrollbar(Scrollbar? scrollbar, int axis, float cornerSize)
    {
        if (scrollbar == null)
            return;

        _drivenRectTracker.Add(scrollbar.UIRect, axis == 0
            ? DrivenProperties.AnchorMinX | DrivenProperties.AnchorMaxX | DrivenProperties.SizeDeltaX | DrivenProperties.AnchoredPositionX
            : DrivenProperties.AnchorMinY | DrivenProperties.AnchorMaxY | DrivenProperties.SizeDeltaY | DrivenProperties.AnchoredPositionY);
        var (min, max) = (scrollbar.UIRect.AnchorMin, scrollbar.UIRect.AnchorMax);
        var (size, position) = (scrollbar.UIRect.SizeDelta, scrollbar.UIRect.AnchoredPosition);
        (min[axis], max[axis], position[axis]) = (0, 1, 0);
        size[axis] = NeedsScrolling(1 - axis) ? -cornerSize : 0;
        (scrollbar.UIRect.AnchorMin, scrollbar.UIRect.AnchorMax) = (min, max);
        (scrollbar.UIRect.SizeDelta, scrollbar.UIRect.AnchoredPosition) = (size, position);
    }
}
