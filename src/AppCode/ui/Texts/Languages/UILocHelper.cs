/// <summary>Adjusts the text element of its parent object to a translation. Changing any property applies all of them.</summary>
public sealed class UILocHelper : UIComponent
{
    [Saved] private HorizontalOverflow _horizontal;
    [Saved] private VerticalOverflow _vertical;
    [Saved] private Vector2 _labelSize;
    [Saved] private Vector2 _labelPosition;
    [Saved] private int _labelFontSize;
    [Saved] private int _labelSpaceSize;

    private Text? _text;

    public HorizontalOverflow horizontal
    {
        get => _horizontal;
        set => SetAndAdjust(ref _horizontal, value, value == _horizontal);
    }

    public VerticalOverflow vertical
    {
        get => _vertical;
        set => SetAndAdjust(ref _vertical, value, isSame: false);
    }

    /// <summary>If 0 or less, the label keeps its own width or height.</summary>
    public Vector2 labelSize
    {
        get => _labelSize;
        set => SetAndAdjust(ref _labelSize, value, value.IsCloseTo(_labelSize));
    }

    /// <summary>If zero, the label keeps its own position.</summary>
    public Vector2 labelPosition
    {
        get => _labelPosition;
        set => SetAndAdjust(ref _labelPosition, value, value.IsCloseTo(_labelPosition));
    }

    /// <summary>If 0, the label keeps its own font size.</summary>
    public int labelFontSize
    {
        get => _labelFontSize;
        set => SetAndAdjust(ref _labelFontSize, value, value == _labelFontSize);
    }

    /// <summary>Line spacing, as a multiple of the line height. If 0, the label keeps its own.</summary>
    public int labelSpaceSize
    {
        get => _labelSpaceSize;
        set => SetAndAdjust(ref _labelSpaceSize, value, value == _labelSpaceSize);
    }

    /// <summary>The label's initial text, or the latest one passed to <see cref="onLabelChange"/>.</summary>
    public string OriginalLabelText { get; private set; } = "";

    public Vector3 OriginalLabelPosition { get; private set; }

    /// <summary>Stores the label's text without changing the label.</summary>
    public void onLabelChange(string text) => OriginalLabelText = text;

    protected override void OnCreated() => InitLabel();

    private void InitLabel()
    {
        if (_text != null || Transform.Parent is not Transform parent || parent.GetComponent<Text>() is not Text label)
            return;

        _text = label;
        OriginalLabelText = label.Content;
        OriginalLabelPosition = label.UIRect.LocalPosition;
    }

    private void AdjustLabel()
    {
        InitLabel();
        if (_text == null)
            return;

        if (_labelFontSize >= 1)
            _text.FontSize = _labelFontSize;
        _text.HorizontalOverflow = _horizontal;
        _text.VerticalOverflow = _vertical;
        LocalizedLayout.ApplySizeAndPosition(_text.UIRect, _labelSize, _labelPosition);
        if (_labelSpaceSize != 0)
            _text.LineSpacing = _labelSpaceSize;
    }

    private void SetAndAdjust<T>(ref T field, T value, bool isSame)
    {
        if (isSame)
            return;

        field = value;
        AdjustLabel();
    }
}
