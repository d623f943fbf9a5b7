// Connects the scrollbars with the content.
public abstract partial class ScrollRectCore
{
    private bool _isListening;

    [Saved]
    public Scrollbar? horizontalScrollbar
    {
        get;
        set => SetScrollbar(ref field, value, OnHorizontalScrollbar);
    }

    [Saved]
    public Scrollbar? verticalScrollbar
    {
        get;
        set => SetScrollbar(ref field, value, OnVerticalScrollbar);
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

    private protected virtual void OnScrollbarMoved(float value, int axis) => SetNormalizedPosition(value, axis);

    /// <summary>Updates a scrollbar to show the content's position.</summary>
    /// <param name="overscroll">Distance by which the content is dragged past its end.</param>
    private protected virtual void UpdateScrollbar(Scrollbar bar, int axis, float overscroll)
    {
        var length = _contentBox.Size[axis];
        bar.Follow(GetNormalizedPosition(axis), length <= 0 ? 1 : (_viewBox.Size[axis] - MathF.Abs(overscroll)) / length);
    }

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

    private static void Show(Scrollbar? bar, bool isShown)
    {
        if (bar != null && bar.SceneObject.ActiveSelf != isShown)
            bar.SceneObject.SetActive(isShown);
    }

    private protected virtual bool NeedsScrolling(int axis) => IsLongerThanView(axis);

    private bool IsLongerThanView(int axis) => _contentBox.Size[axis] > _viewBox.Size[axis] + 0.01f;

    private void OnHorizontalScrollbar(float value) => OnScrollbarMoved(value, 0);

    private void OnVerticalScrollbar(float value) => OnScrollbarMoved(value, 1);

    private void SetScrollbar(ref Scrollbar? bar, Scrollbar? value, Action<float> listener)
    {
        if (_isListening && bar != null)
            bar.OnValueChanged.RemoveListener(listener);
        bar = value;
        if (_isListening && bar != null)
            bar.OnValueChanged.AddListener(listener);
        SetDirtyCaching();
    }

    private void Listen(bool isOn)
    {
        _isListening = isOn;
        Listen(horizontalScrollbar, OnHorizontalScrollbar, isOn);
        Listen(verticalScrollbar, OnVerticalScrollbar, isOn);
    }

    private static void Listen(Scrollbar? bar, Action<float> listener, bool isOn)
    {
        if (bar == null)
            return;

        if (isOn)
            bar.OnValueChanged.AddListener(listener);
        else
            bar.OnValueChanged.RemoveListener(listener);
    }
}
