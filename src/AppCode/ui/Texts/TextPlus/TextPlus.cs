/// <summary>
/// Shows text with tags: colors, sizes, bold, italic, underlines, links, images and animated faces. If the tags are invalid, the text is
/// shown unparsed.
/// </summary>
public sealed partial class TextPlus : Graphic, ILayoutElement, IPointerClickHandler, IStep
{
    private string _text = "";

    public TextPlus() => RaycastTarget = false;

    /// <summary>If null, no text is shown.</summary>
    [Saved]
    public Font? font
    {
        get;
        set
        {
            if (value == field)
                return;

            if (IsActiveAndEnabled)
                UntrackText();
            field = value;
            if (IsActiveAndEnabled)
                TrackText();
            MarkAllDirty();
        }
    }

    [Saved]
    public int fontSize
    {
        get;
        set => Set(ref field, value);
    }
        = 14;

    [Saved]
    public FontStyle fontStyle
    {
        get;
        set => Set(ref field, value);
    }

    /// <summary>As a multiple of the line height.</summary>
    [Saved]
    public float lineSpacing
    {
        get;
        set => Set(ref field, value);
    }
        = 1;

    [Saved]
    public TextAlignment alignment
    {
        get;
        set => Set(ref field, value);
    }

    [Saved]
    public bool alignByGeometry
    {
        get;
        set => Set(ref field, value, changesLayout: false);
    }

    [Saved]
    public HorizontalOverflow horizontalOverflow
    {
        get;
        set => Set(ref field, value);
    }

    [Saved]
    public VerticalOverflow verticalOverflow
    {
        get;
        set => Set(ref field, value);
    }

    /// <summary>Whether to use the largest font size that fits.</summary>
    [Saved]
    public bool resizeTextForBestFit
    {
        get;
        set => Set(ref field, value);
    }

    [Saved]
    public int resizeTextMinSize
    {
        get;
        set => Set(ref field, value);
    }
        = 10;

    [Saved]
    public int resizeTextMaxSize
    {
        get;
        set => Set(ref field, value);
    }
        = 40;

    /// <summary>Distance between a line and its underline, in pixels.</summary>
    [Saved]
    public int underlineInterval
    {
        get;
        set => Set(ref field, value, changesLayout: false);
    }
        = 1;

    /// <summary>Thickness of underlines, in pixels.</summary>
    [Saved]
    public int underlineWidth
    {
        get;
        set => Set(ref field, value, changesLayout: false);
    }
        = 1;

    /// <summary>Color of underlines that don't set their own.</summary>
    [Saved]
    public Color underlineColor
    {
        get;
        set => Set(ref field, value, changesLayout: false);
    }
        = Color.White;

    /// <summary>Whether tags are parsed.</summary>
    [Saved]
    public bool supportRichText
    {
        get;
        set
        {
            if (TrySet(ref field, value))
                RefreshContent();
        }
    }

    /// <summary>Whether truncated text ends with an ellipsis.</summary>
    [Saved]
    public bool autoEllipsis
    {
        get;
        set
        {
            if (TrySet(ref field, value))
                ParseOriginalText();
        }
    }

    /// <summary>The text with its tags.</summary>
    [Saved]
    public string text
    {
        get => _text;
        set
        {
            if (TrySet(ref _text, value ?? ""))
                RefreshContent();
        }
    }

    void IStep.Step(in FrameTime time)
    {
        for (var i = 0; _hasFaces && i < _faceMarks.Count; i++)
            _faceMarks[i].Update();
    }

    /// <summary>Parses the text again, such as after an atlas has been loaded.</summary>
    public void RefreshContent()
    {
        ParseOriginalText();
        MarkVerticesDirty();
        MarkLayoutDirty();
    }

    public void AssignDefaultFont() => font = Font.Default;

    /// <summary>Clears the text and releases everything it uses.</summary>
    public void Dispose()
    {
        _text = _layoutText = "";
        _hasValidTags = _hasFaces = _areImagesDirty = false;
        _clickHandler = null;
        CleanMarks();
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        ParseOriginalText();
        _generator.Invalidate();
        TrackText();
    }

    protected override void OnDisabled()
    {
        UntrackText();
        base.OnDisabled();
    }

    protected override void OnDestroyed()
    {
        Dispose();
        base.OnDestroyed();
    }

    private void Set<T>(ref T field, T value, bool changesLayout = true)
    {
        if (!TrySet(ref field, value))
            return;

        MarkVerticesDirty();
        if (changesLayout)
            MarkLayoutDirty();
    }
}
