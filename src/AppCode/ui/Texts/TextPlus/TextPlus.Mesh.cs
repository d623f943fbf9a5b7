/// <summary>From the laid-out text to triangles.</summary>
public sealed partial class TextPlus
{
    /// <summary>A dot's half width in letter sizes.</summary>
    private const float DotSize = 0.05f;

    private readonly TextGenerator _generator = new();
    private readonly List<QuadParam> m_LinkParams = [];
    private readonly List<QuadParam> m_UnderlineParams = [];
    private readonly List<UiVertex> m_CacheVertics = [];
    private readonly UiVertex[] m_TempVerts = new UiVertex[4];

    public override Texture? MainTexture => font != null ? font.Material.MainTexture : base.MainTexture;

    /// <summary>Without a font, what was drawn last stays.</summary>
    protected override void UpdateGeometry()
    {
        if (font != null)
            base.UpdateGeometry();
    }

    protected override void FillMesh(VertexHelper vh)
    {
        _generator.Populate(m_RealText, GetGenerationSettings(UIRect.Rect.Size));
        m_LinkParams.Clear();
        m_UnderlineParams.Clear();
        m_CacheVertics.Clear();

        var vertexData = s_VertexDataPool.Get();
        Fill(vertexData);
        if (supportRichText && m_ValidRichText)
        {
            m_RootMark!.TraverseVertex(vertexData);
            AddLetters(vh, vertexData);
            AddUnderlines(vh, vertexData.unitsPerPixel);
        }
        else
        {
            vertexData.AddVertices(0, vertexData.characterCount);
            AddQuads(vh, m_CacheVertics.Count);
        }

        s_VertexDataPool.Release(vertexData);
    }

    private void Fill(VertexData data)
    {
        var unit = 1 / PixelsPerUnit;
        var first = _generator.Vertices[0].position * unit;
        var start = new Vector2(first.X, first.Y);
        var offset = SnapToPixel(start) - start;

        // A text that was cut off has no closing record.
        data.characterCount = Math.Min(_generator.CharacterCount, m_RealText.Length);
        data.unitsPerPixel = unit;
        (data.offsetX, data.offsetY) = (offset.X, offset.Y);
        data.generator = _generator;
        data.linkParams = m_LinkParams;
        data.underlineParams = m_UnderlineParams;
        data.cacheVertices = m_CacheVertics;
    }

    /// <summary>Adds the letters; dots take the place of the last two where the text was cut off.</summary>
    private void AddLetters(VertexHelper vh, VertexData data)
    {
        var isShortened = autoEllipsis && data.characterCount < m_RealText.Length;
        var count = m_CacheVertics.Count - (isShortened ? 8 : 0);
        if (count <= 0)
            return;

        AddQuads(vh, count);
        if (!isShortened)
            return;

        var line = data.Lines[^1];
        var right = m_CacheVertics[count - 2].position.X;
        var middle = (line.Top - line.Height / 2f) * data.unitsPerPixel + data.offsetY;
        var size = fontSize * DotSize;
        for (var dot = 0; dot < 3; dot++)
        {
            var x = right + size * (3 + 6 * dot);
            AddSolid(vh, new Vector2(x - size, middle - size), new Vector2(x + size, middle + size), Color);
        }
    }

    private void AddUnderlines(VertexHelper vh, float unit)
    {
        foreach (var area in m_UnderlineParams)
        {
            var top = area.bottom - underlineInterval * unit;
            var color = area.color == null ? underlineColor : GetColorFromCode(area.color);
            AddSolid(vh, new Vector2(area.left, top - underlineWidth * unit), new Vector2(area.right, top), color);
        }
    }

    private void AddQuads(VertexHelper vh, int count)
    {
        for (var i = 0; i + 3 < count; i += 4)
        {
            m_CacheVertics.CopyTo(i, m_TempVerts, 0, 4);
            vh.AddQuad(m_TempVerts);
        }
    }

    /// <summary>Adds a plain rectangle: the corner of a font's texture is white.</summary>
    private static void AddSolid(VertexHelper vh, Vector2 min, Vector2 max, Color color) => vh.AddRect(min, max, Vector4.Zero, color);
}
