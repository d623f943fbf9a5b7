// Converts the laid-out text to a mesh.
public sealed partial class TextPlus
{
    /// <summary>Half the width of a dot in the ellipsis, as a multiple of the font size.</summary>
    private const float DotSize = 0.05f;

    private readonly TextGenerator _generator = new();
    private readonly List<LineArea> _linkAreas = [];
    private readonly List<LineArea> _underlineAreas = [];
    private readonly List<UiVertex> _characterVertices = [];
    private readonly UiVertex[] _quad = new UiVertex[4];

    public override Texture? MainTexture => font != null ? font.Material.MainTexture : base.MainTexture;

    /// <summary>Keeps the previous mesh if there is no font.</summary>
    protected override void UpdateGeometry()
    {
        if (font != null)
            base.UpdateGeometry();
    }

    protected override void FillMesh(VertexHelper vh)
    {
        _generator.Populate(_layoutText, GetGenerationSettings(UIRect.Rect.Size));
        _linkAreas.Clear();
        _underlineAreas.Clear();
        _characterVertices.Clear();

        var vertexData = s_vertexDataPool.Get();
        Fill(vertexData);
        if (supportRichText && _hasValidTags)
        {
            _rootMark!.TraverseVertex(vertexData);
            AddCharacters(vh, vertexData);
            AddUnderlines(vh, vertexData.UnitsPerPixel);
        }
        else
        {
            vertexData.AddVertices(0, vertexData.CharacterCount);
            AddQuads(vh, _characterVertices.Count);
        }

        s_vertexDataPool.Release(vertexData);
    }

    private void Fill(VertexData data)
    {
        var unit = 1 / PixelsPerUnit;
        var first = _generator.Vertices[0].position * unit;
        var start = new Vector2(first.X, first.Y);
        var offset = SnapToPixel(start) - start;

        // The generator also counts the end of the text, unless the text is truncated.
        data.CharacterCount = Math.Min(_generator.CharacterCount, _layoutText.Length);
        data.UnitsPerPixel = unit;
        (data.OffsetX, data.OffsetY) = (offset.X, offset.Y);
        data.Generator = _generator;
        data.LinkAreas = _linkAreas;
        data.UnderlineAreas = _underlineAreas;
        data.CharacterVertices = _characterVertices;
    }

    /// <summary>Adds the characters. If the text is truncated, an ellipsis replaces the last two.</summary>
    private void AddCharacters(VertexHelper vh, VertexData data)
    {
        var isShortened = autoEllipsis && data.CharacterCount < _layoutText.Length;
        var count = _characterVertices.Count - (isShortened ? 8 : 0);
        if (count <= 0)
            return;

        AddQuads(vh, count);
        if (!isShortened)
            return;

        var line = data.Lines[^1];
        var right = _characterVertices[count - 2].position.X;
        var middle = (line.Top - line.Height / 2f) * data.UnitsPerPixel + data.OffsetY;
        var size = fontSize * DotSize;
        for (var dot = 0; dot < 3; dot++)
        {
            var x = right + size * (3 + 6 * dot);
            AddSolid(vh, new Vector2(x - size, middle - size), new Vector2(x + size, middle + size), Color);
        }
    }

    private void AddUnderlines(VertexHelper vh, float unit)
    {
        foreach (var area in _underlineAreas)
        {
            var top = area.Bottom - underlineInterval * unit;
            var color = area.Color == null ? underlineColor : GetColorFromCode(area.Color);
            AddSolid(vh, new Vector2(area.Left, top - underlineWidth * unit), new Vector2(area.Right, top), color);
        }
    }

    private void AddQuads(VertexHelper vh, int count)
    {
        for (var i = 0; i + 3 < count; i += 4)
        {
            _characterVertices.CopyTo(i, _quad, 0, 4);
            vh.AddQuad(_quad);
        }
    }

    /// <summary>Adds a plain rectangle, using the white corner of the font's texture.</summary>
    private static void AddSolid(VertexHelper vh, Vector2 min, Vector2 max, Color color) => vh.AddRect(min, max, Vector4.Zero, color);
}
