// Makes room for the scrollbars, or extends the view if they are hidden.
public abstract partial class ScrollRectCore
{
    private readonly DrivenRectTracker _tracker = new();
    private bool _hasRebuiltLayout;
    private bool _growsOverHorizontalBar;
    private bool _growsOverVerticalBar;
    private float _horizontalBarHeight;
    private float _verticalBarWidth;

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
        _tracker.Clear();
        if (!_growsOverHorizontalBar && !_growsOverVerticalBar)
            return;

        _tracker.Add(View, DrivenProperties.Anchors | DrivenProperties.SizeDelta | DrivenProperties.AnchoredPosition);
        View.Stretch(Vector2.Zero, Vector2.One, Vector2.Zero, Vector2.Zero);
        LayOutContent();
        if (_growsOverVerticalBar && NeedsScrolling(1))
        {
            LeaveRoomForVerticalBar();
            LayOutContent();
        }

        if (_growsOverHorizontalBar && NeedsScrolling(0))
        {
            View.SizeDelta = View.SizeDelta with { Y = -(_horizontalBarHeight + horizontalScrollbarSpacing) };
            MeasureBoxes();
        }

        // The horizontal scrollbar has reduced the view's height, so the vertical one may be needed now.
        if (_growsOverVerticalBar && NeedsScrolling(1) && View.SizeDelta is { X: 0, Y: < 0 })
            LeaveRoomForVerticalBar();
    }

    /// <summary>Shortens the scrollbars so that they don't overlap in the corner.</summary>
    public virtual void SetLayoutVertical()
    {
        if (_growsOverVerticalBar)
            StretchScrollbar(horizontalScrollbar, 0, verticalScrollbarSpacing + _verticalBarWidth);
        if (_growsOverHorizontalBar)
            StretchScrollbar(verticalScrollbar, 1, horizontalScrollbarSpacing + _horizontalBarHeight);
        MeasureBoxes();
    }

    protected override void OnRectChanged() => SetDirty();

    /// <summary>Updates the UI's layout if this view hasn't been laid out yet, because the measured rectangles depend on it.</summary>
    private protected void EnsureLayoutHasRebuilt()
    {
        var ui = Engine.Current.UI;
        if (!_hasRebuiltLayout && !ui.Rebuilds.IsRebuildingLayout)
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

        Engine.Current.UI.Rebuilds.AddLayout(this);
        Layout.MarkForRebuild(UIRect);
    }

    private void UpdateCachedData()
    {
        var areChildren = IsOwnChild(View) && IsOwnChild(horizontalScrollbar) && IsOwnChild(verticalScrollbar);
        _growsOverHorizontalBar = areChildren && horizontalScrollbar != null
            && horizontalScrollbarVisibility == ScrollbarVisibility.AutoHideAndExpandViewport;
        _growsOverVerticalBar = areChildren && verticalScrollbar != null
            && verticalScrollbarVisibility == ScrollbarVisibility.AutoHideAndExpandViewport;
        _horizontalBarHeight = horizontalScrollbar == null ? 0 : horizontalScrollbar.UIRect.Rect.height;
        _verticalBarWidth = verticalScrollbar == null ? 0 : verticalScrollbar.UIRect.Rect.width;
    }

    /// <summary>Whether a component is null or belongs to a direct child of this object.</summary>
    private bool IsOwnChild(Component? component) => component == null || component.Transform.Parent == Transform;

    private void LeaveRoomForVerticalBar() =>
        View.SizeDelta = View.SizeDelta with { X = -(_verticalBarWidth + verticalScrollbarSpacing) };

    private void LayOutContent()
    {
        Layout.RebuildNow(content);
        MeasureBoxes();
    }

    private void MeasureBoxes()
    {
        _viewBox = ScrollBox.FromRect(View.Rect);
        _contentBox = content == null ? default : ScrollBox.Around(content, View);
    }

    /// <summary>Stretches a scrollbar along its side of the view, except for the corner that the other scrollbar needs.</summary>
    private void StretchScrollbar(Scrollbar? bar, int axis, float cornerSize)
    {
        if (bar == null)
            return;

        _tracker.Add(bar.UIRect, axis == 0
            ? DrivenProperties.AnchorMinX | DrivenProperties.AnchorMaxX | DrivenProperties.SizeDeltaX | DrivenProperties.AnchoredPositionX
            : DrivenProperties.AnchorMinY | DrivenProperties.AnchorMaxY | DrivenProperties.SizeDeltaY | DrivenProperties.AnchoredPositionY);
        var (min, max) = (bar.UIRect.AnchorMin, bar.UIRect.AnchorMax);
        var (size, position) = (bar.UIRect.SizeDelta, bar.UIRect.AnchoredPosition);
        (min[axis], max[axis], position[axis]) = (0, 1, 0);
        size[axis] = NeedsScrolling(1 - axis) ? -cornerSize : 0;
        (bar.UIRect.AnchorMin, bar.UIRect.AnchorMax) = (min, max);
        (bar.UIRect.SizeDelta, bar.UIRect.AnchoredPosition) = (size, position);
    }
}
