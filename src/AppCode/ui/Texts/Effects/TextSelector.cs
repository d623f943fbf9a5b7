/// <summary>Lets the player select and copy the text of its object after a long press.</summary>
[LuaVisible]
public sealed class TextSelector : UIComponent, IStep, IPointerDownHandler, IPointerUpHandler, IPointerExitHandler, IPointerClickHandler
{
    /// <summary>A button behind the text, which receives the same pointer events.</summary>
    public Button? bgButton;

    /// <summary>Duration of the long press, in seconds.</summary>
    public float durationThreshold = 0.5f;

    private Text? _text;
    private InputField? _inputField;
    private bool _isPointerDown;
    private bool _isLongPress;
    private float _pressStartTime;

    /// <summary>Original rich text setting of the text. The input field turns rich text off.</summary>
    private bool _wasRichText;

    /// <summary>Makes the current text selectable, and ends the previous selection.</summary>
    public void ChangeText()
    {
        if (_inputField == null)
            AddField();

        ActiveInputField(false);

        // Setting the field's text cuts off the displayed text where it doesn't fit, so restore it.
        var content = _text!.Content;
        _inputField!.Text = content;
        _text.Content = content;
    }

    public void ActiveInputField(bool active)
    {
        _isLongPress = active;
        if (_inputField == null || _inputField.Enabled == active)
            return;

        if (active)
        {
            _wasRichText = _text!.RichText;
            _inputField.Text = _text.Content;
            _inputField.Enabled = true;
            _inputField.Activate();
            return;
        }

        // The field has only displayed the part that fits, so restore the whole text. Any other text was set by a script, so keep it.
        var content = _text!.Content == _inputField.VisibleText ? _inputField.Text : _text.Content;
        _inputField.Enabled = false;
        (_text.RichText, _text.Content) = (_wasRichText, content);
    }

    public void OnPointerDown(PointerEvent eventData)
    {
        _pressStartTime = Engine.Current.Clock.Time;
        _isPointerDown = true;
        _isLongPress = false;
        if (bgButton != null)
            bgButton.OnPointerDown(eventData);
    }

    public void OnPointerUp(PointerEvent eventData)
    {
        _isPointerDown = false;
        if (bgButton != null)
            bgButton.OnPointerUp(eventData);
    }

    public void OnPointerExit(PointerEvent eventData)
    {
        _isPointerDown = false;
        if (bgButton != null)
            bgButton.OnPointerExit(eventData);
    }

    public void OnPointerClick(PointerEvent eventData)
    {
        if (bgButton != null)
            bgButton.OnPointerClick(eventData);
    }

    void IStep.Step(in FrameTime time)
    {
        if (_isPointerDown && !_isLongPress && Engine.Current.Clock.Time - _pressStartTime > durationThreshold)
            ActiveInputField(true);
        else if (_inputField is { Enabled: true } && _text!.Content != _inputField.VisibleText)
            ActiveInputField(false);        // a script has replaced the selected text
    }

    protected override void OnDisabled() => _isPointerDown = false;

    private void AddField()
    {
        var button = GetComponent<Button>();
        if (button != null)
        {
            GameConsole.Warn("Add textselect and remove origin button!");
            button.DestroyNow();
        }

        _text = GetComponent<Text>()!;
        _wasRichText = _text.RichText;
        _inputField = UGUITools.AddMissingComponent<InputField>(SceneObject);
        _inputField.TextComponent = _text;
        _inputField.LineType = InputLineType.MultiLineNewline;
        _inputField.ReadOnly = true;
        _inputField.OnEndEdit.AddListener(_ => ActiveInputField(false));
    }
}
