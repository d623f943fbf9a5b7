/*
 * Draws a text as a mesh of one quad per character. A changed property or a rebuilt font only
 * queues the object, and Fill makes the mesh when Rebuild reaches the PreRender stage, so several
 * changes before that need one rebuild. Fill lays the text out in pixels, and SetCorners moves it
 * to the anchor and scales it to world units. Collect then draws the mesh as it stands.
 */
namespace Platform;

/// <summary>Writes a text in the world, at its object's place and readable along its forward direction.</summary>
public sealed class WorldText : Renderer, ICanvasElement, IFontUser
{
    /// <summary>The height of a letter of font size 1.</summary>
    private const float UnitsPerPoint = 0.1f;

    /// <summary>The pixels that letters are drawn with, enough for a camera that comes near.</summary>
    private const float LetterPixels = 64;

    /// <summary>
    /// Owned by this object: refilled by each rebuild and destroyed in OnDestroyed.
    /// </summary>
    private readonly Mesh _mesh = new() { Name = "Text" };

    /// <summary>
    /// Null is stored as an empty text, so SetCorners can read the length without a check.
    /// </summary>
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

    /// <summary>
    /// Follows the mesh, so after a change these are the bounds of the old text until Fill has run.
    /// </summary>
    public override Bounds WorldBounds => _mesh.Bounds.Transform(Transform.LocalToWorld);

    private Font UsedFont => Font != null ? Font : Font.Default;

    void ICanvasElement.Rebuild(RebuildStage stage)
    {
        if (stage == RebuildStage.PreRender)
            Fill();
    }

    void IFontUser.OnFontRebuilt(Font font)
    {
        // The mesh holds copies of the font's texture coordinates, so it is filled again.
        // Comparing with UsedFont also covers the built-in font, for which Font is null.
        if (font == UsedFont)
            MarkChanged();
    }

    protected internal override void OnEnabled()
    {
        base.OnEnabled();
        Engine.Current.Ui.Fonts.Add(this);
        // MarkChanged does nothing while the object isn't running, so changes made in that time
        // are picked up here.
        MarkChanged();
    }

    protected internal override void OnDisabled()
    {
        Engine.Current.Ui.Fonts.Remove(this);
        // Drops a rebuild that is still waiting, so that a disabled object isn't filled.
        Engine.Current.Ui.Rebuilds.Remove(this);
        base.OnDisabled();
    }

    protected internal override void OnDestroyed() => _mesh.DestroyNow();

    internal override void Collect(Camera camera, DrawQueue queue)
    {
        var material = SharedMaterial == null ? UsedFont.Material : SharedMaterial;
        queue.Add(this, _mesh, 0, _mesh.Triangles.Length, material, Transform.LocalToWorld);
    }

    private void Fill()
    {
        // The letters are laid out at 64 pixels whatever the font size, which changes only their
        // size in the world. Size 32 gives scale 2 and unit 0.05, so 64 pixels become 3.2 units,
        // or 32 * 0.1. Max prevents a division by zero.
        var scale = LetterPixels / Math.Max(1, FontSize);
        // Extents stay 0, so lines don't wrap and aren't cut. The line alignment serves as the
        // column in the top row, so the text hangs down from the origin.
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
        // Undoes the shift from the alignment and applies that of the anchor. For a text of 200 by
        // 60 with alignment 0 and anchor 4, the middle, this gives -100 and 30, which brings the
        // center to the origin.
        var shift = new Vector3(
            layout.Size.X * ((int)Alignment - (int)Anchor % 3) / 2,
            layout.Size.Y * ((int)Anchor / 3) / 2, 0);
        SetCorners(layout, shift, unit);
    }

    private void SetCorners(TextLayout layout, Vector3 shift, float unit)
    {
        // Room for each character of the content, tags included. Corners that WriteVertices leaves
        // alone all stay at one point, so their quads have no area.
        var corners = new UiVertex[Content.Length * 4];
        layout.WriteVertices(corners, Color, 1);
        var vertices = new Vector3[corners.Length];
        var uvs = new Vector2[corners.Length];
        var colors = new Vector4[corners.Length];
        for (var i = 0; i < corners.Length; i++)
        {
            vertices[i] = (corners[i].position + shift) * unit;
            uvs[i] = new Vector2(corners[i].uv0.X, corners[i].uv0.Y);
            colors[i] = ((Color)corners[i].color).ToVector4();
        }

        var triangles = new int[Content.Length * 6];
        for (var i = 0; i < Content.Length; i++)
        {
            var first = i * 4;
            // Two triangles share the diagonal from the first to the third corner. The second
            // character has 4, 5, 6 and 6, 7, 4.
            ReadOnlySpan<int> quad = [first, first + 1, first + 2, first + 2, first + 3, first];
            quad.CopyTo(triangles.AsSpan(i * 6));
        }

        _mesh.SetVertices(vertices);
        _mesh.SetUvs(0, uvs);
        _mesh.SetColors(colors);
        _mesh.SetTriangles(triangles);
    }

    private void MarkChanged()
    {
        if (IsRunning)
            Engine.Current.Ui.Rebuilds.AddGraphic(this);
    }

    private void Set<T>(ref T field, T value)
    {
        // The field already has its new value when the rebuild is queued, and nothing is queued if
        // TrySet reports no change.
        if (TrySet(ref field, value))
            MarkChanged();
    }
}
