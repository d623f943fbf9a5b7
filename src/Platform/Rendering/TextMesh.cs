namespace Platform;

/// <summary>Writes a text into the world, at its object's place; it is read by looking along the object's z axis.</summary>
public sealed class TextMesh : Renderer, ICanvasElement, IFontUser
{
    /// <summary>World units for one unit of the font size.</summary>
    private const float Unit = 0.1f;

    /// <summary>Letters are drawn larger than asked for, so that they stay sharp from near.</summary>
    private const float Sharpness = 3;

    private readonly TextGenerator _generator = new();
    private readonly Mesh _mesh = new() { Name = "text" };

    [Saved]
    public string Text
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
        = 13;

    [Saved]
    public Color Color
    {
        get;
        set => Set(ref field, value);
    }
        = Color.White;

    /// <summary>The point of the text that lies at the object's place.</summary>
    [Saved]
    public TextAlignment Anchor
    {
        get;
        set => Set(ref field, value);
    }

    /// <summary>How shorter lines lie under longer ones; only left, centre and right count.</summary>
    [Saved]
    public TextAlignment Alignment
    {
        get;
        set => Set(ref field, value);
    }

    public override Bounds WorldBounds => _mesh.Bounds.Transform(Transform.LocalToWorld);

    private Font UsedFont => Font != null ? Font : Font.Default;

    void ICanvasElement.Rebuild(RebuildStage stage)
    {
        if (stage != RebuildStage.PreRender)
            return;

        var settings = new TextSettings
        {
            Font = UsedFont,
            FontSize = FontSize,
            Color = Color,
            ScaleFactor = Sharpness,
            Alignment = (TextAlignment)((int)Alignment % 3),
        };
        var size = new Vector2(_generator.GetPreferredWidth(Text, settings), _generator.GetPreferredHeight(Text, settings));
        _generator.Populate(Text, settings with
        {
            Extents = size / Sharpness,
            Pivot = new Vector2((int)Anchor % 3, 2 - (int)Anchor / 3) / 2,
            HorizontalOverflow = HorizontalOverflow.Overflow,
            VerticalOverflow = VerticalOverflow.Overflow,
        });
        Fill(_generator.Vertices[..((_generator.CharacterCount - 1) * 4)]);
    }

    void ICanvasElement.LayoutComplete()
    {
    }

    void ICanvasElement.GraphicUpdateComplete()
    {
    }

    void IFontUser.OnFontRebuilt(Font font)
    {
        if (font != UsedFont)
            return;

        _generator.Invalidate();
        MarkChanged();
    }

    protected internal override void OnEnabled()
    {
        base.OnEnabled();
        Engine.Current.Ui.Fonts.Add(this);
        MarkChanged();
    }

    protected internal override void OnDisabled()
    {
        base.OnDisabled();
        Engine.Current.Ui.Fonts.Remove(this);
        Engine.Current.Ui.Rebuilds.Remove(this);
    }

    protected internal override void OnDestroyed() => _mesh.DestroyNow();

    internal override void Collect(Camera camera, DrawQueue queue)
    {
        var material = SharedMaterial;
        queue.Add(this, _mesh, 0, _mesh.Triangles.Length, material == null ? UsedFont.Material : material, Transform.LocalToWorld);
    }

    private void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;

        field = value;
        MarkChanged();
    }

    private void MarkChanged()
    {
        if (IsRunning)
            Engine.Current.Ui.Rebuilds.AddGraphic(this);
    }

    private void Fill(ReadOnlySpan<UiVertex> corners)
    {
        var vertices = new Vector3[corners.Length];
        var uvs = new Vector2[corners.Length];
        var colors = new Vector4[corners.Length];
        var triangles = new int[corners.Length / 4 * 6];
        for (var i = 0; i < corners.Length; i++)
        {
            ref readonly var corner = ref corners[i];
            vertices[i] = corner.position * (Unit / Sharpness);
            uvs[i] = new Vector2(corner.uv0.X, corner.uv0.Y);
            colors[i] = ((Color)corner.color).ToVector4();
        }

        for (var i = 0; i < triangles.Length; i += 6)
        {
            var first = i / 6 * 4;
            ReadOnlySpan<int> quad = [first, first + 1, first + 2, first, first + 2, first + 3];
            quad.CopyTo(triangles.AsSpan(i));
        }

        _mesh.SetVertices(vertices);
        _mesh.SetUvs(0, uvs);
        _mesh.SetColors(colors);
        _mesh.SetTriangles(triangles);
    }
}
