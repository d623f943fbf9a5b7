/// <summary>Adjusts its own element to a translation. Changing any property applies all of them.</summary>
public sealed class UIWidgetLocHelper : UIComponent
{
    [Saved] private Vector2 _widgetSize;
    [Saved] private Vector2 _widgetPosition;
    [Saved] private Vector2 _widgetScale;

    private UIRect? _widget;

    /// <summary>If 0 or less, the element keeps its own width or height.</summary>
    public Vector2 widgetSize
    {
        get => _widgetSize;
        set => SetAndAdjust(ref _widgetSize, value);
    }

    /// <summary>If zero, the element keeps its own position.</summary>
    public Vector2 widgetPosition
    {
        get => _widgetPosition;
        set => SetAndAdjust(ref _widgetPosition, value);
    }

    /// <summary>If zero, the element keeps its own scale.</summary>
    public Vector2 widgetScale
    {
        get => _widgetScale;
        set => SetAndAdjust(ref _widgetScale, value);
    }

    public Vector3 OriginalWidgetPosition { get; private set; }

    protected override void OnCreated() => InitWidget();

    private void InitWidget()
    {
        if (_widget != null)
            return;

        // Throws for objects outside the UI, which have no size to adjust.
        _widget = (UIRect)Transform;
        OriginalWidgetPosition = _widget.LocalPosition;
    }

    private void AdjustWidget()
    {
        InitWidget();
        LocalizedLayout.ApplySizeAndPosition(_widget!, _widgetSize, _widgetPosition);
        if (_widgetScale != Vector2.Zero)
            _widget!.LocalScale = new Vector3(_widgetScale, 0);
    }

    private void SetAndAdjust(ref Vector2 field, Vector2 value)
    {
        if (field.IsCloseTo(value))
            return;

        field = value;
        AdjustWidget();
    }
}
