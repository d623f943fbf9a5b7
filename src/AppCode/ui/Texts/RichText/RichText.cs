/// <summary>
/// Supports "#" codes in the text element of its object: for colors, sizes, bold and italic text, images, animated faces, badges,
/// underlines and links. Images, faces, badges, underlines and links are separate objects over the text.
/// </summary>
[LuaVisible]
public sealed partial class RichText : UIComponent, IStep
{
    private static readonly List<RichText> s_enabledTexts = [];

    public bool allowLink = true;
    public bool allowUnderline = true;

    /// <summary>Number of frames from a layout change to the repaint, so several changes in a row need only one repaint.</summary>
    public int repaintDelayFrame = 3;

    /// <summary>Whether truncated text ends with an ellipsis.</summary>
    public bool autoEllipsis;

    /// <summary>Distance between a line and its underline, in pixels.</summary>
    public float underlinePos = 1;

    private readonly RichTextMarkupParser _parser = new();
    private Text? _textElement;
    private Shadow? _shadow;
    private Outline? _outline;
    private LinkImageOnClickDelegate? _linkCallback;
    private bool _isInitialized;

    /// <summary>-1 if no repaint is pending.</summary>
    private int _framesUntilRepaint = -1;

    /// <summary>The text. Accepts "#" codes, but returns the string that the text element shows.</summary>
    public string text
    {
        get => TextElement.Content;
        set => SetText(value);
    }

    public TextAlignment alignment
    {
        get => TextElement.Alignment;
        set
        {
            TextElement.Alignment = value;
            ScheduleRepaint();
        }
    }

    /// <summary>The font size. The number of characters that reserve space for images only changes when another text is set.</summary>
    public int fontSize
    {
        get => TextElement.FontSize;
        set
        {
            TextElement.FontSize = value;
            MeasurePlaceholder();
            ScheduleRepaint();
        }
    }

    public Color color
    {
        get => TextElement.Color;
        set
        {
            TextElement.Color = value;
            ScheduleRepaint();
        }
    }

    public float preferredWidth => TextElement.preferredWidth;

    public float preferredHeight => TextElement.preferredHeight;

    public UIRect rectTransform => UIRect;

    /// <summary>The text element. Initializes the component if necessary, because scripts may use it before it has started.</summary>
    private Text TextElement
    {
        get
        {
            Init();
            return _textElement != null ? _textElement : throw new InvalidOperationException($"{Name} has no text element.");
        }
    }

    /// <summary>Repaints all enabled rich texts. Must be called when the window's size has changed.</summary>
    public static void RefreshScreenSize()
    {
        // Scripts are notified of a new size before the UI is updated, so update it now.
        Engine.Current.UI.UpdateCanvases();
        foreach (var text in s_enabledTexts)
        {
            text.Repaint();

            // During a layout update, the UI only gets its new size in the next frame, so repaint then, too.
            text._framesUntilRepaint = 0;
        }
    }

    /// <summary>Initializes the component, unless that has already happened since the last <see cref="Dispose"/>.</summary>
    public void Init()
    {
        if (_isInitialized)
            return;

        RemoveCopiedGroups();
        _textElement = GetComponent<Text>();
        FindEffects();
        MeasurePlaceholder();
        _isInitialized = true;
    }

    /// <summary>Releases everything that the current text uses.</summary>
    public void Dispose()
    {
        if (!_isInitialized)
            return;

        Clear();
        _linkCallback = null;
        _isInitialized = false;
    }

    /// <summary>Adjusts the objects over the text to its current layout.</summary>
    public void Repaint()
    {
        if (_isInitialized)
            RefreshExtraContents();
    }

    public void SetLinkCallback(LinkImageOnClickDelegate? callback) => _linkCallback = callback;

    void IStep.Step(in FrameTime time)
    {
        if (!_isInitialized || _textElement == null)
            return;

        if (_textElement.Generator.CharacterCount != _characterCount)
        {
            _characterCount = _textElement.Generator.CharacterCount;
            ScheduleRepaint();
        }

        if (_framesUntilRepaint > 0)
        {
            _framesUntilRepaint--;
        }
        else if (_framesUntilRepaint == 0)
        {
            _framesUntilRepaint = -1;
            RefreshExtraContents();
        }

        for (var i = 0; _emojiCount > 0 && i < _images.Count; i++)
        {
            if (_images[i].IsVisible)
                _images[i].Animation?.Update();
        }
    }

    protected override void OnEnabled()
    {
        s_enabledTexts.Add(this);

        // The window's size may have changed while the component was disabled.
        if (_isInitialized)
            ScheduleRepaint();
    }

    protected override void OnStart() => Init();

    protected override void OnRectChanged()
    {
        if (_isInitialized)
            ScheduleRepaint();
    }

    protected override void OnDisabled() => s_enabledTexts.Remove(this);

    protected override void OnDestroyed() => Dispose();

    private void ScheduleRepaint() => _framesUntilRepaint = repaintDelayFrame;

    private void SetText(string value)
    {
        ArgumentNullException.ThrowIfNull(value);
        Init();
        Clear();
        _parser.Parse(value);
        GenerateDisplayContent();
        RefreshExtraContents();
    }

    /// <summary>Releases everything that belongs to the previous text.</summary>
    private void Clear()
    {
        _parser.Clear();
        _displayTextBuilder.Clear();
        s_imagePool.ReleaseAll(_images);
        s_linkPool.ReleaseAll(_links);
        s_underlinePool.ReleaseAll(_underlines);
        s_badgePool.ReleaseAll(_badges);
        _emojiCount = 0;
    }

    private void Show(string text)
    {
        _shownText = text;
        TextElement.Content = text;
    }

    private void FindEffects()
    {
        (_shadow, _outline) = (null, GetComponent<Outline>());
        foreach (var component in SceneObject.Components)
        {
            if (component is Shadow shadow and not Outline)
                _shadow = shadow;
        }
    }

    /// <param name="value">The link's argument in the text.</param>
    [LuaVisible]
    public delegate void LinkImageOnClickDelegate(string value);
}
