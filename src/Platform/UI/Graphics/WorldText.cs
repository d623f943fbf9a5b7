/*
 * Turns a string into quads that are drawn as part of the 3D scene. Setters, enabling and font
 * texture rebuilds only queue the component; the queue then calls Rebuild, which lays out the text
 * in pixels at the PreRender stage and stores the vertices and their bounds in local space. Write
 * later transforms those stored vertices to world space, so moving the object needs no new layout.
 */
namespace Platform;

/// <summary>Displays text in the world. It is readable for a viewer who looks in the object's forward direction.</summary>
public sealed class WorldText : QuadRenderer, ICanvasElement, IFontUser
{
    /// <summary>World units per unit of font size.</summary>
    private const float UnitsPerPoint = 0.1f;

    /// <summary>Font size at which glyphs are rasterized: large enough for text close to the camera.</summary>
    private const float GlyphSizeInPixels = 64;

    /// <summary>
    /// Only the first _vertexCount entries are valid, since the array grows for longer texts but is
    /// kept for shorter ones.
    /// </summary>
    private UIVertex[] _vertices = [];
    private int _vertexCount;
    private Bounds _localBounds;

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
        set => SetField(ref field, value);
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
    public Color Color
    {
        get;
        set => SetField(ref field, value);
    }
        = Color.White;

    /// <summary>The point of the text that is at the object's position.</summary>
    [Saved]
    public TextAlignment Anchor
    {
        get;
        set => SetField(ref field, value);
    }

    [Saved]
    public HorizontalAlignment Alignment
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

    /// <summary>Whether tags such as &lt;b&gt; and &lt;color=red&gt; have an effect.</summary>
    [Saved]
    public bool RichText
    {
        get;
        set => SetField(ref field, value);
    }
        = true;

    public override Bounds WorldBounds => _localBounds.Transform(Transform.LocalToWorld);

    private protected override Material? QuadMaterial => SharedMaterial == null ? EffectiveFont.Material : SharedMaterial;

    private Font EffectiveFont => Font != null ? Font : Font.Default;

    void ICanvasElement.Rebuild(RebuildStage stage)
    {
        if (stage == RebuildStage.PreRender)
            UpdateVertices();
    }

    /// <summary>
    /// The stored texture coordinates refer to the old font texture, so they must be written again.
    /// Rebuilds of other fonts don't matter.
    /// </summary>
    void IFontUser.OnFontTextureRebuilt(Font font)
    {
        if (font == EffectiveFont)
            MarkVerticesDirty();
    }

    protected internal override void OnEnabled()
    {
        base.OnEnabled();
        Engine.Current.Fonts.Add(this);
        MarkVerticesDirty();
    }

    /// <summary>
    /// Leaving the queue drops a pending rebuild, which would otherwise still reach the disabled
    /// component. Enabling queues a new one.
    /// </summary>
    protected internal override void OnDisabled()
    {
        Engine.Current.Fonts.Remove(this);
        Engine.Current.UI.RebuildQueue.Remove(this);
        base.OnDisabled();
    }

    internal override void Write(QuadMesh quads, Camera camera)
    {
        var toWorld = Transform.LocalToWorld;
        var target = quads.AddQuads(_vertexCount / 4);
        for (var i = 0; i < _vertexCount; i++)
        {
            ref readonly var vertex = ref _vertices[i];
            target.Positions[i] = Vector3.Transform(vertex.position, toWorld);
            target.Uvs[i] = new Vector2(vertex.uv0.X, vertex.uv0.Y);
            target.Colors[i] = ((Color)vertex.color).ToVector4();
        }
    }

    private void UpdateVertices()
    {
        // The scale brings glyphs to 64 pixels, and the unit below undoes it. Font size 14 gives a
        // scale of 4.57 and 0.0219 units per pixel, so 64 pixels become 1.4 units, which is 14 *
        // 0.1. The lower limit of 1 prevents a division by zero.
        var scale = GlyphSizeInPixels / Math.Max(1, FontSize);
        var layout = TextLayout.Get(Content, new TextSettings
        {
            Font = EffectiveFont,
            FontSize = FontSize,
            Style = FontStyle,
            RichText = RichText,
            Alignment = (TextAlignment)(int)Alignment,
            LineSpacing = LineSpacing,
            ScaleFactor = scale,
        });
        var unit = UnitsPerPoint / scale;
        // Anchor counts row by row with three columns: % 3 gives the column, / 3 the row. For a
        // layout of 200 x 80 pixels with Alignment 0 and Anchor 4, the offset is 200 * (0 - 1) / 2
        // = -100 and 80 * 1 / 2 = 40, which centers the text on the object.
        var offset = new Vector3(
            layout.Size.X * ((int)Alignment - (int)Anchor % 3) / 2,
            layout.Size.Y * ((int)Anchor / 3) / 2, 0);
        SetVertices(layout, offset, unit);
    }

    private void SetVertices(TextLayout layout, Vector3 offset, float unitsPerPixel)
    {
        _vertexCount = Content.Length * 4;
        if (_vertices.Length < _vertexCount)
            _vertices = new UIVertex[_vertexCount];

        var vertices = _vertices.AsSpan(0, _vertexCount);
        vertices.Clear();
        // Positions stay in pixels here because the offset is in pixels, too. The loop below adds
        // it first and then scales both to local units.
        layout.WriteVertices(vertices, Color, 1);
        var min = new Vector3(float.PositiveInfinity);
        var max = new Vector3(float.NegativeInfinity);
        foreach (ref var vertex in vertices)
        {
            vertex.position = (vertex.position + offset) * unitsPerPixel;
            min = Vector3.Min(min, vertex.position);
            max = Vector3.Max(max, vertex.position);
        }

        // Without vertices, min and max are still infinite, so empty text gets default bounds
        // instead.
        _localBounds = _vertexCount == 0 ? default : Bounds.FromMinMax(min, max);
    }

    private void MarkVerticesDirty()
    {
        if (IsRunning)
            Engine.Current.UI.RebuildQueue.QueueGraphicUpdate(this);
    }

    /// <summary>
    /// While the component isn't running, a change is only stored; OnEnabled queues the rebuild
    /// that applies it.
    /// </summary>
    private void SetField<T>(ref T field, T value)
    {
        if (TrySetField(ref field, value))
            MarkVerticesDirty();
    }
}
