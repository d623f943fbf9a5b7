namespace Platform;

/// <summary>
/// Displays text in its rectangle. The text is sharp at every window size, since glyphs are rasterized at their size in pixels.
/// </summary>
public class Text : Graphic, ILayoutElement, IFontUser
{
    private TextGenerator? _generator;
    private float _measuredWidth;

    [Saved]
    public string Content
    {
        get;
        set => SetField(ref field, value ?? "");
    }
        = "";

    /// <summary>Null for the built-in font.</summary>
    [Saved]
    public Font? Font
    {
        get;
        set
        {
            SetField(ref field, value);
            MarkMaterialDirty();
        }
    }

    [Saved]
    public int FontSize
    {
        get;
        set => SetField(ref field, value);
    }
        = 14;

    [Saved]
    public FontStyle FontStyle
    {
        get;
        set => SetField(ref field, value);
    }

    [Saved]
    public TextAlignment Alignment
    {
        get;
        set => SetField(ref field, value);
    }

    [Saved]
    public bool AlignByGeometry
    {
        get;
        set => SetField(ref field, value);
    }

    /// <summary>Distance between lines, as a multiple of the line height.</summary>
    [Saved]
    public float LineSpacing
    {
        get;
        set => SetField(ref field, value);
    }
        = 1;

    [Saved]
    public HorizontalOverflow HorizontalOverflow
    {
        get;
        set => SetField(ref field, value);
    }

    [Saved]
    public VerticalOverflow VerticalOverflow
    {
        get;
        set => SetField(ref field, value);
    }

    /// <summary>Whether tags such as &lt;b&gt; and &lt;color=red&gt; have an effect.</summary>
    [Saved]
    public bool RichText
    {
        get;
        set => SetField(ref field, value);
    }
        = true;

    /// <summary>Whether to use the largest font size at which the text fits, from <see cref="BestFitMin"/> to <see cref="BestFitMax"/>.</summary>
    [Saved]
    public bool BestFit
    {
        get;
        set => SetField(ref field, value);
    }

    [Saved]
    public int BestFitMin
    {
        get;
        set => SetField(ref field, value);
    }
        = 10;

    [Saved]
    public int BestFitMax
    {
        get;
        set => SetField(ref field, value);
    }
        = 40;

    /// <summary>Holds the layout of the displayed text.</summary>
    public TextGenerator Generator => _generator ??= new TextGenerator();

    public override Texture? MainTexture => EffectiveFont.Texture;

    /// <summary>Width of the text without line wrapping, in layout units.</summary>
    public float preferredWidth =>
        Generator.GetPreferredWidth(Content, GetLayoutSettings(Vector2.Zero)) / PixelsPerUnit;

    public float preferredHeight
    {
        get
        {
            _measuredWidth = UIRect.Rect.width;
            return Generator.GetPreferredHeight(Content, GetLayoutSettings(new Vector2(_measuredWidth, 0))) / PixelsPerUnit;
        }
    }

    private Font EffectiveFont => Font != null ? Font : Font.Default;

    void IFontUser.OnFontTextureRebuilt(Font font)
    {
        if (font != EffectiveFont)
            return;

        MarkVerticesDirty();
        MarkMaterialDirty();
    }

    /// <summary>Returns the layout settings for a rectangle of the given size.</summary>
    public TextSettings GetLayoutSettings(Vector2 extents) => new()
    {
        Extents = extents,
        Font = EffectiveFont,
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

        // The text may wrap into a different number of lines.
        if (TrySetField(ref _measuredWidth, UIRect.Rect.width))
            MarkLayoutDirty();
    }

    protected internal override void OnScaleFactorChanged() => MarkAllDirty();

    protected override void FillMesh(UIMeshBuilder mesh)
    {
        Generator.LayOut(Content, GetLayoutSettings(UIRect.Rect.Size));
        Generator.WriteQuads(mesh, 1 / PixelsPerUnit);
    }

    private void SetField<T>(ref T field, T value)
    {
        if (!TrySetField(ref field, value))
            return;

        MarkVerticesDirty();
        MarkLayoutDirty();
    }
}
