// Connects the scrollbars with the content.
public abstract partial class ScrollRectBase
{
    private bool _isListeningToScrollbars;

    [Saved]
    public Scrollbar? horizontalScrollbar
    {
        get;
        set => SetScrollbar(ref field, value, OnHorizontalScrollbarChanged);
    }

    [Saved]
    public Scrollbar? verticalScrollbar
    {
        get;
        set => SetScrollbar(ref field, value, OnVerticalScrollbarChanged);
    }

    [Saved]
    public ScrollbarVisibility horizontalScrollbarVisibility
    {
        get;
        set
        {
            field = value;
            SetDirtyCaching();
        }
    }

    [Saved]
    public ScrollbarVisibility verticalScrollbarVisibility
    {
        get;
        set
        {
            field = value;
            SetDirtyCaching();
        }
    }

    /// <summary>Gap between the view and the horizontal scrollbar.</summary>
    [Saved]
    public float horizontalScrollbarSpacing
    {
        get;
        set
        {
            field = value;
            SetDirty();
        }
    }

    /// <summary>Gap between the view and the vertical scrollbar.</summary>
    [Saved]
    public float verticalScrollbarSpacing
    {
        get;
        set
        {
            field = value;
            SetDirty();
        }
    }

    private protected virtual void OnScrollbarChanged(float value, int axis) => SetNormalizedPosition(value, axis);

    /// <summary>Updates a scrollbar to show the content's position.</summary>
    /// <param name="overscroll">Distance by which the content is dragged past its end.</param>
    private protected virtual void UpdateScrollbar(Scrollbar scrollbar, int axis, float overscroll) =>
        _bounds.UpdateScrollbar(scrollbar, axis, overscroll);

    private void UpdateScrollbars(Vector2 offset)
    {
        if (horizontalScrollbar != null)
            UpdateScrollbar(horizontalScrollbar, 0, offset.X);
        if (verticalScrollbar != null)
            UpdateScrollbar(verticalScrollbar, 1, offset.Y);
    }

    private void UpdateScrollbarVisibility()
    {
        Show(verticalScrollbar, verticalScrollbarVisibility == ScrollbarVisibility.Permanent ? vertical : NeedsScrolling(1));
        Show(horizontalScrollbar, horizontalScrollbarVisibility == ScrollbarVisibility.Permanent ? horizontal : NeedsScrolling(0));
    }

    private static void Show(Scrollbar? scrollbar, bool visible)
    {
        if (scrollbar != null && scrollbar.SceneObject.ActiveSelf != visible)
            scrollbar.SceneObject.SetActive(visible);
    }

    private protected virtual bool NeedsScrolling(int axis) => _bounds.IsContentLonger(axis);

    private void OnHorizontalScrollbarChanged(float value) => OnScrollbarChanged(value, 0);

    private void OnVerticalScrollbarChanged(float value) => OnScrollbarChanged(value, 1);

    private void SetScrollbar(ref Scrollbar? scrollbar, Scrollbar? value, Action<float> listener)
    {
        if (_isListeningToScrollbars && scrollbar != null)
            scrollbar.OnValueChanged.RemoveListener(listener);
        scrollbar = value;
        if (_isListeningToScrollbars && scrollbar != null)
            scrollbar.OnValueChanged.AddListener(listener);
        SetDirtyCaching();
    }

    private void SetListening(bool listen)
    {
        _isListeningToScrollbars = listen;
        SetListening(horizontalScrollbar, OnHorizontalScrollbarChanged, listen);
        SetListening(verticalScrollbar, OnVerticalScrollbarChanged, listen);
    }

    private static void SetListening(Scrollbar? scrollbar, Action<float> listener, bool listen)
    {
        if (scrollbar == null)
            return;

        if (listen)
            scrollbar.OnValueChanged.AddListener(listener);
        else
            scrollbar.OnValueChanged.RemoveListener(listener);
    }
}
