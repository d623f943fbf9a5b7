namespace Platform;

/// <summary>Writes a text in the world, at its object's place and readable along its forward direction.</summary>
public sealed class WorldText : QuadRenderer, ICanvasElement, IFontUser
{
    /// <summary>The height of a letter of font size 1.</summary>
    private const float UnitsPerPoint = 0.1f;

    /// <summary>The pixels that letters are drawn with, enough for a camera that comes near.</summary>
    private const float LetterPixels = 64;

    private UiVertex[] _corners = [];
    private int _cornerCount;
    private Bounds _bounds;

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
        set => Set(ref field, value);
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
    public Color Color
    {
        get;
        set => Set(ref field, value);
    }
        = Color.White;

    /// <summary>The point of the text that stands at the object's place.</summary>
    [Saved]
    public TextAlignment Anchor
    {
        get;
        set => Set(ref field, value);
    }

    [Saved]
    public LineAlignment Alignment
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

    /// <summary>Whether tags such as &lt;b&gt; and &lt;color=red&gt; have an effect.</summary>
    [Saved]
    public bool RichText
    {
        get;
        set => Set(ref field, value);
    }
        = true;

    public override Bounds WorldBounds => _bounds.Transform(Transform.LocalToWorld);

    private protected override Material? QuadMaterial => SharedMaterial == null ? UsedFont.Material : SharedMaterial;

    private Font UsedFont => Font != null ? Font : Font.Default;

    void ICanvasElement.Rebuild(RebuildStage stage)
    {
        if (stage == RebuildStage.PreRender)
            Fill();
    }

    void IFontUser.OnFontRebuilt(Font font)
    {
        if (font == UsedFont)
            MarkChanged();
    }

    protected internal override void OnEnabled()
    {
        base.OnEnabled();
        Engine.Current.Fonts.Add(this);
        MarkChanged();
    }

    protected internal override void OnDisabled()
    {
        Engine.Current.Fonts.Remove(this);
        Engine.Current.Ui.Rebuilds.Remove(this);
        base.OnDisabled();
    }

    internal override void Write(QuadMesh quads, Camera camera)
    {
        var place = Transform.LocalToWorld;
        var target = quads.AddQuads(_cornerCount / 4);
        for (var i = 0; i < _cornerCount; i++)
        {
            ref readonly var corner = ref _corners[i];
            target.Positions[i] = Vector3.Transform(corner.position, place);
            target.Uvs[i] = new Vector2(corner.uv0.X, corner.uv0.Y);
            target.Colors[i] = ((Color)corner.color).ToVector4();
        }
    }

    private void Fill()
    {
        var scale = LetterPixels / Math.Max(1, FontSize);
        var layout = TextLayout.Get(Content, new TextSettings
        {
            Font = UsedFont,
            FontSize = FontSize,
            Style = FontStyle,
            RichText = RichText,
            Alignment = (TextAlignment)(int)Alignment,
            LineSpacing = LineSpacing,
            ScaleFactor = scale,
        });
        var unit = UnitsPerPoint / scale;
        var shift = new Vector3(
            layout.Size.X * ((int)Alignment - (int)Anchor % 3) / 2,
            layout.Size.Y * ((int)Anchor / 3) / 2, 0);
        SetCorners(layout, shift, unit);
    }

    private void SetCorners(TextLayout layout, Vector3 shift, float unit)
    {
        _cornerCount = Content.Length * 4;
        if (_corners.Length < _cornerCount)
            _corners = new UiVertex[_cornerCount];

        var corners = _corners.AsSpan(0, _cornerCount);
        corners.Clear();
        layout.WriteVertices(corners, Color, 1);
        var min = new Vector3(float.PositiveInfinity);
        var max = new Vector3(float.NegativeInfinity);
        foreach (ref var corner in corners)
        {
            corner.position = (corner.position + shift) * unit;
            min = Vector3.Min(min, corner.position);
            max = Vector3.Max(max, corner.position);
        }

        _bounds = _cornerCount == 0 ? default : Bounds.Between(min, max);
    }

    private void MarkChanged()
    {
        if (IsRunning)
            Engine.Current.Ui.Rebuilds.AddGraphic(this);
    }

    private void Set<T>(ref T field, T value)
    {
        if (TrySet(ref field, value))
            MarkChanged();
    }
}
