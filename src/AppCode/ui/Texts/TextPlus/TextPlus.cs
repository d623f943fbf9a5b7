/// <summary>
/// Shows text with tags for colors, sizes, bold, italic, underlines, links, images and animated faces. If the tags are invalid, the text is
/// shown unparsed.
/// </summary>
public sealed partial class TextPlus : Graphic, ILayoutElement, IPointerClickHandler, IStep
{
    private static readonly Dictionary<string, string> s_colorsByCode = [];
    private static readonly ObjectPool<RootMark> s_rootMarkPool = new(20);
    private static readonly ObjectPool<TextMark> s_textMarkPool = new(50);
    private static readonly ObjectPool<SpriteMark> s_spriteMarkPool = new(20);
    private static readonly ObjectPool<TextureMark> s_textureMarkPool = new(20);
    private static readonly ObjectPool<FaceMark> s_faceMarkPool = new(20);
    private static readonly ObjectPool<LinkMark> s_linkMarkPool = new(20);
    private static readonly ObjectPool<UnderlineMark> s_underlineMarkPool = new(20);
    private static readonly ObjectPool<ColorMark> s_colorMarkPool = new(20);
    private static readonly ObjectPool<SizeMark> s_sizeMarkPool = new(20);
    private static readonly ObjectPool<ItalicMark> s_italicMarkPool = new(20);
    private static readonly ObjectPool<BoldMark> s_boldMarkPool = new(20);
    private static readonly ObjectPool<ImageLists> s_imageListsPool = new(20);
    private static readonly ObjectPool<VertexData> s_vertexDataPool = new(20);

    private string _text = "";
    private TextPlusClickHandler? _clickHandler;

    public TextPlus() => RaycastTarget = false;

    /// <summary>Without a font, the text isn't redrawn.</summary>
    [Saved]
    public Font? font
    {
        get;
        set
        {
            if (value == field)
                return;

            if (IsActiveAndEnabled)
                UntrackFontTexture();
            field = value;
            if (IsActiveAndEnabled)
                TrackFontTexture();
            MarkAllDirty();
        }
    }

    [Saved]
    public int fontSize
    {
        get;
        set => SetAndMarkDirty(ref field, value);
    }
        = 14;

    [Saved]
    public FontStyle fontStyle
    {
        get;
        set => SetAndMarkDirty(ref field, value);
    }

    /// <summary>As a multiple of the line height.</summary>
    [Saved]
    public float lineSpacing
    {
        get;
        set => SetAndMarkDirty(ref field, value);
    }
        = 1;

    [Saved]
    public TextAlignment alignment
    {
        get;
        set => SetAndMarkDirty(ref field, value);
    }

    [Saved]
    public bool alignByGeometry
    {
        get;
        set => SetAndMarkDirty(ref field, value, changesLayout: false);
    }

    [Saved]
    public HorizontalOverflow horizontalOverflow
    {
        get;
        set => SetAndMarkDirty(ref field, value);
    }

    [Saved]
    public VerticalOverflow verticalOverflow
    {
        get;
        set => SetAndMarkDirty(ref field, value);
    }

    /// <summary>Whether to use the largest font size that fits.</summary>
    [Saved]
    public bool resizeTextForBestFit
    {
        get;
        set => SetAndMarkDirty(ref field, value);
    }

    [Saved]
    public int resizeTextMinSize
    {
        get;
        set => SetAndMarkDirty(ref field, value);
    }
        = 10;

    [Saved]
    public int resizeTextMaxSize
    {
        get;
        set => SetAndMarkDirty(ref field, value);
    }
        = 40;

    /// <summary>Distance between a line and its underline, in pixels.</summary>
    [Saved]
    public int underlineInterval
    {
        get;
        set => SetAndMarkDirty(ref field, value, changesLayout: false);
    }
        = 1;

    /// <summary>Thickness of underlines, in pixels.</summary>
    [Saved]
    public int underlineWidth
    {
        get;
        set => SetAndMarkDirty(ref field, value, changesLayout: false);
    }
        = 1;

    /// <summary>Has no effect, because an underline is only drawn if its tag sets a color.</summary>
    [Saved]
    public Color underlineColor
    {
        get;
        set => SetAndMarkDirty(ref field, value, changesLayout: false);
    }
        = Color.White;

    /// <summary>Whether tags are parsed.</summary>
    [Saved]
    public bool supportRichText
    {
        get;
        set
        {
            if (TrySetField(ref field, value))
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
            if (TrySetField(ref field, value))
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
            if (TrySetField(ref _text, value ?? ""))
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

    /// <summary>Sets the colors that tags can use by name.</summary>
    public static void InitColorCodeDict(ILuaTable table) => CodeTableReader.Fill(s_colorsByCode, table);

    /// <summary>Returns the color with that name, or white if the name is unknown. Returns values such as "#ff0000" unchanged.</summary>
    public static string GetColorStringFromCode(string code) =>
        code.StartsWith('#') ? code : s_colorsByCode.GetValueOrDefault(code, DefaultColor);

    public static Color GetColorFromCode(string code) =>
        HtmlColor.TryParse(GetColorStringFromCode(code), out var color) ? color : Color.White;

    public void SetClickHandler(TextPlusClickHandler? handler) => _clickHandler = handler;

    public static void ClearPool()
    {
        s_rootMarkPool.ClearPool();
        s_textMarkPool.ClearPool();
        s_spriteMarkPool.ClearPool();
        s_textureMarkPool.ClearPool();
        s_faceMarkPool.ClearPool();
        s_linkMarkPool.ClearPool();
        s_underlineMarkPool.ClearPool();
        s_colorMarkPool.ClearPool();
        s_sizeMarkPool.ClearPool();
        s_italicMarkPool.ClearPool();
        s_boldMarkPool.ClearPool();
        s_imageListsPool.ClearPool();
        s_vertexDataPool.ClearPool();
        ListPool<BaseMark>.ClearPool();
        ListPool<string>.ClearPool();
    }

    void IPointerClickHandler.OnPointerClick(PointerEvent eventData)
    {
        var camera = Canvas is Canvas canvas ? canvas.Root.WorldCamera : null;
        if (!ScreenSpace.TryGetLocalPoint(UIRect, eventData.Position, camera, out var point))
            return;

        foreach (var area in _linkAreas)
        {
            if (area.Left >= point.X || point.X >= area.Right || area.Bottom >= point.Y || point.Y >= area.Top)
                continue;

            eventData.Use();
            _clickHandler?.Invoke(area.LinkTarget);
            return;
        }
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        ParseOriginalText();
        _generator.Invalidate();
        TrackFontTexture();
    }

    protected override void OnDisabled()
    {
        UntrackFontTexture();
        base.OnDisabled();
    }

    protected override void OnDestroyed()
    {
        Dispose();
        base.OnDestroyed();
    }

    private void SetAndMarkDirty<T>(ref T field, T value, bool changesLayout = true)
    {
        if (!TrySetField(ref field, value))
            return;

        MarkVerticesDirty();
        if (changesLayout)
            MarkLayoutDirty();
    }

    /// <summary>Returns null if the atlas isn't loaded or doesn't contain the sprite.</summary>
    private static Sprite? GetSprite(string? atlas, string? name) =>
        string.IsNullOrEmpty(atlas) || string.IsNullOrEmpty(name) ? null : USpriteMgr.Instance.GetSprite(atlas, name);

    /// <param name="param">Target of the clicked link.</param>
    public delegate void TextPlusClickHandler(string? param);
}
