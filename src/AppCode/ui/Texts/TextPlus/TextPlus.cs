/// <summary>
/// Writes a text with tags into its rectangle: colours, sizes, bold and italic letters, underlines, links, pictures and
/// moving faces. A text with a mistake in its tags is shown as it was written.
/// </summary>
public sealed partial class TextPlus : Graphic, ILayoutElement, IPointerClickHandler, IStep
{
    private string _text = "";

    public TextPlus() => RaycastTarget = false;

    /// <summary>None shows nothing.</summary>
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

    /// <summary>The distance of two lines in line heights.</summary>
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

    /// <summary>Whether the largest size that fits is taken.</summary>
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

    /// <summary>Pixels between a text and its underline.</summary>
    [Saved]
    public int underlineInterval
    {
        get;
        set => Set(ref field, value, changesLayout: false);
    }
        = 1;

    /// <summary>An underline's thickness in pixels.</summary>
    [Saved]
    public int underlineWidth
    {
        get;
        set => Set(ref field, value, changesLayout: false);
    }
        = 1;

    /// <summary>For underlines without a colour of their own.</summary>
    [Saved]
    public Color underlineColor
    {
        get;
        set => Set(ref field, value, changesLayout: false);
    }
        = Color.White;

    /// <summary>Whether tags are read.</summary>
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

    /// <summary>Whether a text that was cut off ends with dots.</summary>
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

    /// <summary>Reads the text again, such as after an atlas has come.</summary>
    public void RefreshContent()
    {
        ParseOriginalText();
        MarkVerticesDirty();
        MarkLayoutDirty();
    }

    /// <summary>Takes the built-in font.</summary>
    public void AssignDefaultFont() => font = Font.Default;

    /// <summary>Empties the text and gives back all that it needed.</summary>
    public void Dispose()
    {
        _text = _layoutText = "";
        _hasValidTags = _hasFaces = _arePicturesDirty = false;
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
