/// <summary>Lets the player select and copy the text of its object after a long press.</summary>
[LuaVisible]
public sealed class TextSelector : UIComponent, IStep, IPointerDownHandler, IPointerUpHandler, IPointerExitHandler, IPointerClickHandler
{
    /// <summary>Gets the pointer's events too, such as the button behind the text.</summary>
    public Button? bgButton;

    /// <summary>Seconds.</summary>
    public float durationThreshold = 0.5f;

    private Text? textcon;
    private InputField? field;
    private bool isPointerDown;
    private bool longPressTriggered;
    private float timePressStarted;

    /// <summary>Whether the text element reads tags, which a field turns off.</summary>
    private bool _hasTags;

    /// <summary>Takes over the text as it is now, and ends the selecting.</summary>
    public void ChangeText()
    {
        if (field == null)
            AddField();

        ActiveInputField(false);
        field!.Text = textcon!.Content;
    }

    public void ActiveInputField(bool active)
    {
        longPressTriggered = active;
        if (field == null || field.Enabled == active)
            return;

        if (active)
        {
            _hasTags = textcon!.RichText;
            field.Text = textcon.Content;
        }

        field.Enabled = active;
        if (active)
            field.Activate();
        else
            textcon!.RichText = _hasTags;
    }

    public void OnPointerDown(PointerEvent eventData)
    {
        timePressStarted = Engine.Current.Clock.Time;
        isPointerDown = true;
        longPressTriggered = false;
        if (bgButton != null)
            bgButton.OnPointerDown(eventData);
    }

    public void OnPointerUp(PointerEvent eventData)
    {
        isPointerDown = false;
        if (bgButton != null)
            bgButton.OnPointerUp(eventData);
    }

    public void OnPointerExit(PointerEvent eventData)
    {
        isPointerDown = false;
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
        if (isPointerDown && !longPressTriggered && Engine.Current.Clock.Time - timePressStarted > durationThreshold)
            ActiveInputField(true);
    }

    private void AddField()
    {
        var button = GetComponent<Button>();
        if (button != null)
        {
            GameConsole.Warn("Add textselect and remove origin button!");
            button.DestroyNow();
        }

        textcon = GetComponent<Text>()!;
        _hasTags = textcon.RichText;
        field = UGUITools.AddMissingComponent<InputField>(SceneObject);
        field.TextComponent = textcon;
        field.LineType = InputLineType.MultiLineNewline;
        field.ReadOnly = true;
        field.OnEndEdit.AddListener(_ => ActiveInputField(false));
    }
}
