/// <summary>
/// Lets the text element on its object show texts with "#" codes: colours, sizes, pictures, moving faces, badges,
/// underlines and links. They lie over the laid-out text as objects of their own.
/// </summary>
[LuaVisible]
public sealed partial class RichText : UIComponent, IStep
{
    private static readonly List<RichText> s_running = [];

    public bool allowLink = true;
    public bool allowUnderline = true;

    /// <summary>Frames from a change of the layout until all is placed again: several changes in a row cost one turn.</summary>
    public int repaintDelayFrame = 3;

    /// <summary>Whether a text that was cut off ends with dots.</summary>
    public bool autoEllipsis;

    /// <summary>How far an underline lies below its line.</summary>
    public float underlinePos = 1;

    private readonly HashMarks _marks = new();
    private Text? _element;
    private Shadow? _shadow;
    private Outline? _outline;
    private LinkImageOnClickDelegate? _linkCallback;
    private bool _isReady;

    /// <summary>-1 for none.</summary>
    private int _framesToRepaint = -1;

    /// <param name="value">What the text gives for the link.</param>
    [LuaVisible]
    public delegate void LinkImageOnClickDelegate(string value);

    /// <summary>Set with codes; read as the text element shows it.</summary>
    public string text
    {
        get => Element.Content;
        set => SetText(value);
    }

    public TextAlignment alignment
    {
        get => Element.Alignment;
        set
        {
            Element.Alignment = value;
            RepaintLater();
        }
    }

    /// <summary>Room that is reserved for pictures already keeps its count of letters until the next text.</summary>
    public int fontSize
    {
        get => Element.FontSize;
        set
        {
            Element.FontSize = value;
            MeasurePlaceholder();
            RepaintLater();
        }
    }

    public Color color
    {
        get => Element.Color;
        set
        {
            Element.Color = value;
            RepaintLater();
        }
    }

    public float preferredWidth => Element.preferredWidth;

    public float preferredHeight => Element.preferredHeight;

    public UIRect rectTransform => UIRect;

    /// <summary>Scripts may ask for it before the component has started.</summary>
    private Text Element
    {
        get
        {
            Init();
            return _element != null ? _element : throw new InvalidOperationException($"{Name} has no text element.");
        }
    }

    /// <summary>Places everything anew in all running texts; to call when the window has another size.</summary>
    public static void RefreshScreenSize()
    {
        // Scripts hear of a new size before the screens have it.
        Engine.Current.Ui.UpdateCanvases();
        foreach (var text in s_running)
        {
            text.Repaint();

            // In the middle of a layout, the screens have it only in the next frame.
            text._framesToRepaint = 0;
        }
    }

    /// <summary>Makes the component ready for texts, once until it is disposed of.</summary>
    public void Init()
    {
        if (_isReady)
            return;

        RemoveGroups();
        _element = GetComponent<Text>();
        FindEffects();
        MeasurePlaceholder();
        _isReady = true;
    }

    /// <summary>Gives back all that the last text needed.</summary>
    public void Dispose()
    {
        if (!_isReady)
            return;

        Clear();
        _linkCallback = null;
        _isReady = false;
    }

    /// <summary>Places pictures, links and all else over the text as it is laid out now.</summary>
    public void Repaint()
    {
        if (_isReady)
            RefreshExtraContents();
    }

    public void SetLinkCallback(LinkImageOnClickDelegate? callback) => _linkCallback = callback;

    void IStep.Step(in FrameTime time)
    {
        if (!_isReady || _element == null)
            return;

        if (_element.Generator.CharacterCount != _characterCount)
        {
            _characterCount = _element.Generator.CharacterCount;
            RepaintLater();
        }

        if (_framesToRepaint > 0)
        {
            _framesToRepaint--;
        }
        else if (_framesToRepaint == 0)
        {
            _framesToRepaint = -1;
            RefreshExtraContents();
        }

        for (var i = 0; _faceCount > 0 && i < _images.Count; i++)
        {
            if (_images[i].IsSeen)
                _images[i].Animation?.Update();
        }
    }

    protected override void OnEnabled()
    {
        s_running.Add(this);

        // The screen may have another size by now.
        if (_isReady)
            RepaintLater();
    }

    protected override void OnStart() => Init();

    protected override void OnRectChanged()
    {
        if (_isReady)
            RepaintLater();
    }

    protected override void OnDisabled() => s_running.Remove(this);

    protected override void OnDestroyed() => Dispose();

    private void RepaintLater() => _framesToRepaint = repaintDelayFrame;

    private void SetText(string value)
    {
        ArgumentNullException.ThrowIfNull(value);
        Init();
        Clear();
        _marks.Read(value);
        GenerateDisplayContent();
        RefreshExtraContents();
    }

    /// <summary>Gives back all that belongs to the last text.</summary>
    private void Clear()
    {
        _marks.Clear();
        _output.Clear();
        s_imagePool.ReleaseAll(_images);
        s_linkPool.ReleaseAll(_links);
        s_underlinePool.ReleaseAll(_underlines);
        s_badgePool.ReleaseAll(_badges);
        _faceCount = 0;
    }

    /// <summary>Hands a string to the text element.</summary>
    private void Show(string text)
    {
        _shownText = text;
        Element.Content = text;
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
}
