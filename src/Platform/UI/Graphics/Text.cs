namespace Platform;

/// <summary>Writes a text into its rectangle. Sharp at every window size: letters are drawn for the pixels they fill.</summary>
public class Text : Graphic, ILayoutElement, IFontUser
{
    private TextGenerator? _generator;
    private float _measuredWidth;

    [Saved]
    public string Content
    {
        get;
        set => Set(ref field, value ?? "");
    }
        = "";

    /// <summary>None is the built-in font.</summary>
    [Saved]
    public Font? Font
    {
        get;
        set
        {
            Set(ref field, value);
            MarkMaterialDirty();
        }
    }

    [Saved]
    public int FontSize
    {
        get;
        set => Set(ref field, value);
    }
        = 14;

    [Saved]
    public FontStyle FontStyle
    {
        get;
        set => Set(ref field, value);
    }

    [Saved]
    public TextAlignment Alignment
    {
        get;
        set => Set(ref field, value);
    }

    [Saved]
    public bool AlignByGeometry
    {
        get;
        set => Set(ref field, value);
    }

    /// <summary>The distance of two lines in line heights.</summary>
    [Saved]
    public float LineSpacing
    {
        get;
        set => Set(ref field, value);
    }
        = 1;

    [Saved]
    public HorizontalOverflow HorizontalOverflow
    {
        get;
        set => Set(ref field, value);
    }

    [Saved]
    public VerticalOverflow VerticalOverflow
    {
        get;
        set => Set(ref field, value);
    }

    /// <summary>Whether tags such as &lt;b&gt; and &lt;color=red&gt; have an effect.</summary>
    [Saved]
    public bool RichText
    {
        get;
        set => Set(ref field, value);
    }
        = true;

    /// <summary>Whether the largest size that fits is taken.</summary>
    [Saved]
    public bool BestFit
    {
        get;
        set => Set(ref field, value);
    }

    [Saved]
    public int BestFitMin
    {
        get;
        set => Set(ref field, value);
    }
        = 10;

    [Saved]
    public int BestFitMax
    {
        get;
        set => Set(ref field, value);
    }
        = 40;

    /// <summary>The layout that is drawn.</summary>
    public TextGenerator Generator => _generator ??= new TextGenerator();

    public override Texture? MainTexture => UsedFont.Texture;

    /// <summary>The size that the text would like, in units of the layout.</summary>
    public float preferredWidth =>
        Generator.GetPreferredWidth(Content, GetGenerationSettings(Vector2.Zero)) / PixelsPerUnit;

    public float preferredHeight
    {
        get
        {
            _measuredWidth = UIRect.Rect.width;
            return Generator.GetPreferredHeight(Content, GetGenerationSettings(new Vector2(_measuredWidth, 0))) / PixelsPerUnit;
        }
    }

    private Font UsedFont => Font != null ? Font : Font.Default;

    void IFontUser.OnFontRebuilt(Font font)
    {
        if (font != UsedFont)
            return;

        MarkVerticesDirty();
        MarkMaterialDirty();
    }

    /// <summary>The text's settings for a rectangle of that size.</summary>
    public TextSettings GetGenerationSettings(Vector2 extents) => new()
    {
        Extents = extents,
        Font = UsedFont,
        FontSize = FontSize,
        Style = FontStyle,
        RichText = RichText,
        Alignment = Alignment,
        AlignByGeometry = AlignByGeometry,
        ScaleFactor = PixelsPerUnit,
        Color = Color,
        Pivot = UIRect.Pivot,
        LineSpacing = LineSpacing,
        BestFit = BestFit,
        BestFitMin = BestFitMin,
        BestFitMax = BestFitMax,
        HorizontalOverflow = HorizontalOverflow,
        VerticalOverflow = VerticalOverflow,
    };

    protected internal override void OnEnabled()
    {
        Engine.Current.Fonts.Add(this);
        base.OnEnabled();
    }

    protected internal override void OnDisabled()
    {
        Engine.Current.Fonts.Remove(this);
        base.OnDisabled();
    }

    protected internal override void OnRectChanged()
    {
        base.OnRectChanged();

        // Another width may take more lines or fewer.
        if (UIRect.Rect.width != _measuredWidth)
            MarkLayoutDirty();
    }

    protected internal override void OnScaleChanged() => MarkAllDirty();

    protected override void FillMesh(VertexHelper vh)
    {
        Generator.Populate(Content, GetGenerationSettings(UIRect.Rect.Size));
        Generator.WriteQuads(vh, 1 / PixelsPerUnit);
    }

    private void Set<T>(ref T field, T value)
    {
        if (!TrySet(ref field, value))
            return;

        MarkVerticesDirty();
        MarkLayoutDirty();
    }
}
