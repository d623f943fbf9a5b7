namespace Platform;

/// <summary>A text field, which supports the system's input methods.</summary>
public partial class InputField : Selectable, IPointerClickHandler, IBeginDragHandler, IDragHandler, ISubmitHandler, ICancelHandler
{
    private string _text = "";
    private string _textBeforeEdit = "";
    private int _focusedSinceFrame;

    [Saved]
    public Text? TextComponent { get; set; }

    [Saved]
    public Graphic? Placeholder { get; set; }

    [Saved]
    public string Text
    {
        get => _text;
        set => ReplaceWholeText(value, notify: true);
    }

    [Saved]
    public InputLineType LineType { get; set; }

    /// <summary>0 for no limit.</summary>
    [Saved]
    public int CharacterLimit { get; set; }

    /// <summary>Whether each character is displayed as a dot.</summary>
    [Saved]
    public bool IsPassword
    {
        get;
        set
        {
            field = value;
            UpdateVisibleText();
        }
    }

    /// <summary>The part of the text that fits into the field. Passwords are dots.</summary>
    public string VisibleText { get; private set; } = "";

    /// <summary>Whether the text can only be selected and copied.</summary>
    [Saved]
    public bool ReadOnly { get; set; }

    [Saved]
    public Color SelectionColor { get; set; } = new(0.35f, 0.6f, 1, 0.5f);

    /// <summary>Called with the text after each change.</summary>
    [Saved]
    public ListenerList<string> OnValueChanged { get; set; } = new();

    /// <summary>Called with the text when editing ends.</summary>
    [Saved]
    public ListenerList<string> OnEndEdit { get; set; } = new();

    /// <summary>
    /// Receives the current text, an index and the new character. Returns the character to insert there, or '\0' for none.
    /// </summary>
    public Func<string, int, char, char>? OnValidateInput { get; set; }

    /// <summary>Whether the player is editing the text.</summary>
    public bool IsFocused { get; private set; }

    /// <summary>Sets the text without notifying listeners.</summary>
    public void SetTextQuietly(string text) => ReplaceWholeText(text, notify: false);

    /// <summary>Starts editing, with the caret at the end.</summary>
    public void Activate() => Activate(_text.Length);

    /// <summary>Ends editing and keeps the text, including what an input method is still composing.</summary>
    public void Deactivate()
    {
        if (!IsFocused)
            return;

        IsFocused = false;
        StopInputMethod();
        _caretIndex = _selectionAnchor = 0;
        UpdateVisibleText();
        OnEndEdit.Invoke(_text);
    }

    public override void OnPointerDown(PointerEvent eventData)
    {
        base.OnPointerDown(eventData);
        if (eventData.Button != 0)
            return;

        // With the caret at the end, long text would scroll away from the pointer.
        var pressed = FindCharacterIndex(eventData);

        // Otherwise, the composed text would move to the new caret.
        if (_composedText.Length > 0)
            StopInputMethod();
        if (IsFocused)
            SetCaret(pressed, keepAnchor: false);
        else
            Activate(pressed);
    }

    /// <summary>Does nothing, since the press was already handled. Without this handler, a parent would be clicked.</summary>
    public virtual void OnPointerClick(PointerEvent eventData)
    {
    }

    /// <summary>Does nothing, since dragging only selects text.</summary>
    public virtual void OnBeginDrag(PointerEvent eventData)
    {
    }

    public virtual void OnDrag(PointerEvent eventData)
    {
        if (IsFocused && eventData.Button == 0)
            SetCaret(FindCharacterIndex(eventData), keepAnchor: true);
    }

    public virtual void OnSubmit(UIEvent eventData)
    {
        if (!IsFocused)
            Activate();
    }

    public virtual void OnCancel(UIEvent eventData)
    {
    }

    public override void OnDeselect(UIEvent eventData)
    {
        Deactivate();
        base.OnDeselect(eventData);
    }

    public override void OnMove(MoveEvent eventData)
    {
        // While editing, the arrow keys move the caret.
        if (!IsFocused)
            base.OnMove(eventData);
    }

    protected internal override void OnCreated()
    {
        base.OnCreated();
        SetText(_text, notify: false);
    }

    protected internal override void OnEnabled()
    {
        base.OnEnabled();
        if (TextComponent != null)
            TextComponent.RichText = false;
        UpdateVisibleText();
    }

    protected internal override void OnDisabled()
    {
        Deactivate();
        base.OnDisabled();
    }

    protected internal override void OnRectChanged()
    {
        base.OnRectChanged();
        UpdateVisibleText();
    }

    private void Activate(int caretIndex)
    {
        if (IsFocused || !IsActive() || !IsInteractable() || TextComponent == null)
            return;

        Select();
        IsFocused = true;
        _focusedSinceFrame = Engine.Current.Clock.FrameCount;
        _textBeforeEdit = _text;
        SetCaret(caretIndex, keepAnchor: false);
    }

    /// <summary>Inserts the text that an input method is still composing. It starts again when the caret is displayed.</summary>
    private void StopInputMethod()
    {
        _composedText = "";
        Insert(Engine.Current.Input.InterruptComposing());
        Engine.Current.Window.SetTextInputArea(null);
        _inputMethodArea = null;
    }

    /// <summary>Replaces the whole text. A caret at its end stays at the end.</summary>
    private void ReplaceWholeText(string text, bool notify)
    {
        var isAtEnd = _caretIndex == _text.Length;
        SetText(text ?? "", notify);
        if (IsFocused && isAtEnd)
            SetCaret(_text.Length, keepAnchor: false);
    }

    private void SetText(string text, bool notify)
    {
        // Line breaks are kept until the object is first activated, since the line type may be set after the text.
        if (IsCreated && LineType == InputLineType.SingleLine && text.Contains('\n'))
            text = text.Replace("\n", "");
        if (CharacterLimit > 0 && text.Length > CharacterLimit)
            text = text[..CharacterLimit];
        if (text == _text)
            return;

        _text = text;
        _caretIndex = Math.Min(_caretIndex, text.Length);
        _selectionAnchor = Math.Min(_selectionAnchor, text.Length);
        UpdateVisibleText();
        if (notify)
            Notify(OnValueChanged, text);
    }
}

public enum InputLineType
{
    SingleLine,

    /// <summary>Long text wraps. Return ends editing.</summary>
    MultiLineSubmit,

    /// <summary>Return starts a new line.</summary>
    MultiLineNewline,
}

/// <summary>Character indices of the selection, the caret and the input method's text, within the displayed text.</summary>
internal readonly record struct InputSelection(int Start, int End, int Caret, int ComposedLength);
