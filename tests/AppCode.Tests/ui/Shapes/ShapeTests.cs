using AppCode.Tests.ui.Texts;

namespace AppCode.Tests.ui.Shapes;

/// <summary>An image of 200 × 200 units, with its pivot in the center.</summary>
public sealed class ShapeTests : IDisposable
{
    private readonly Screen _screen = new();
    private readonly Image _image;
    private readonly UIMeshBuilder _mesh = new();

    public ShapeTests()
    {
        _image = _screen.Add<Image>("image", _screen.Root, 0, 0, 200, 200);
        _mesh.AddRect(new Vector2(-100), new Vector2(100), new Vector4(0, 0, 1, 1), Color.White);
    }

    public void Dispose() => _screen.Dispose();

    [Fact]
    public void RadarChart_PlacesVerticesByValue()
    {
        var chart = _image.AddComponent<UIImage6EdgeHelper>();
        chart.SetEdges(1, 0.5f, 1, 1, 1, 1);
        chart.ModifyMesh(_mesh);
        Assert.Equal(7 * 4, _mesh.VertexCount);
        Assert.Equal(new Vector3(-100, 0, 0), _mesh.GetVertex(1).position);
        Assert.Equal(50, _mesh.GetVertex(5).position.Length(), 0.01f);

        var mesh = _image.AddComponent<MeshReader>();
        _screen.Game.RunFrames();
        chart.SetEdges(0.2f, 1, 1, 1, 1, 1);
        _screen.Game.RunFrames();
        Assert.Equal(new Vector3(-20, 0, 0), mesh.Quads[0][1].position);
    }

    [Fact]
    public void Polygon_IsDrawn_WithAtLeastThreePoints()
    {
        var polygon = _image.AddComponent<UIImagePolygon>();
        polygon.SetPolygonPoints([Vector2.UnitX, Vector2.UnitY, -Vector2.UnitX]);
        polygon.ModifyMesh(_mesh);
        Assert.Equal((3 * 4, new Vector3(-100, 0, 0)), (_mesh.VertexCount, _mesh.GetVertex(1).position));
        polygon.SetPolygonPoints([Vector2.UnitX, Vector2.UnitY]);
        polygon.ModifyMesh(_mesh);
        Assert.Equal(0, _mesh.VertexCount);
    }

    [Theory]
    [InlineData(36, 37)]
    [InlineData(0, 1)]
    [InlineData(-1, 0)]
    public void Circle_ShowsTextureAroundPivot(int segments, int quads)
    {
        var circle = _image.AddComponent<UIImageCircle>();
        circle.segments = segments;
        circle.ModifyMesh(_mesh);
        Assert.Equal(quads * 4, _mesh.VertexCount);
        if (quads == 0)
            return;

        Assert.Equal(new Vector3(-100, 0, 0), _mesh.GetVertex(1).position);
        Assert.Equal(new Vector4(0, 0.5f, 0, 0), _mesh.GetVertex(1).uv0);
        Assert.Equal(new Vector4(0.5f, 0.5f, 0, 0), _mesh.GetVertex(2).uv0);
    }

    [Fact]
    public void Mirror_FillsOtherHalfWithFlippedTexture()
    {
        _image.AddComponent<UIImageMirror>().ModifyMesh(_mesh);
        Assert.Equal((0, 100), (_mesh.GetVertex(2).position.X, _mesh.GetVertex(4).position.X));
        Assert.Equal(new Vector3(100, 100, 0), _mesh.GetVertex(5).position);
        Assert.Equal(0, _mesh.GetVertex(4).uv0.X);
    }

    [Fact]
    public void Mirror_FlipsEachPart_OfSlicedImage()
    {
        _image.Sprite = new Sprite(new Texture2D(40, 40), new Rect(0, 0, 40, 40), Vector2.Zero, new Vector4(4));
        _image.Type = ImageType.Sliced;
        _image.AddComponent<UIImageMirror>();
        var mesh = _image.AddComponent<MeshReader>();
        _screen.Game.RunFrames();
        Assert.Equal(18, mesh.Quads.Length);
        Assert.Equal((-100, 100), (mesh.Quads.Min(static quad => quad[0].position.X), mesh.Quads.Max(static quad => quad[0].position.X)));
    }

    [Fact]
    public void GridImage_DrawsRotatedTiles_AndKeepsThemWhenDataIsInvalid()
    {
        var grid = _screen.Add<GridImage>("grid", _screen.Root, 0, 0, 100, 60);
        var mesh = grid.AddComponent<MeshReader>();
        grid.UpdateMesh([0, 0, 1, 1, 1, 1, 0, 2, 4, 0, 1, 1, 1, 2, 5, 2, 1, 1, 1, 1], 2, 2, 2, 4, 0.01f);
        grid.UpdateMesh([0, 0, 1], 2, 2, 2, 4, 0);
        _screen.Game.RunFrames();

        // The last cell is outside the grid.
        Assert.Equal(3, mesh.Quads.Length);
        Assert.Equal([255, 0, 255], mesh.Quads.Select(quad => (int)quad[0].color.a));
        var vertices = mesh.Quads[2];
        Assert.Equal([new(0, 0, 0), new(0, 30, 0), new(50, 30, 0), new(50, 0, 0)], vertices.Select(vertex => vertex.position));
        Assert.Equal(
            [new(0.26f, 0.01f), new(0.49f, 0.01f), new(0.49f, 0.49f), new Vector2(0.26f, 0.49f)],
            vertices.Select(vertex => new Vector2(vertex.uv0.X, vertex.uv0.Y)));
        Assert.Contains(_screen.Game.Messages, message => message.Text.Contains("请检查数据是否为空，行列是否大于0"));
    }

    [Fact]
    public void UIGraphic_ShowsTriangles_AfterMarkVerticesDirty()
    {
        var graphic = _screen.Add<UIGraphic>("graphic", _screen.Root);
        var mesh = graphic.AddComponent<MeshReader>();
        graphic.AddVertex(0, 0, 0, Color.White);
        graphic.AddVertex(0, 10, 0, Color.White);
        Assert.Equal(2, graphic.AddVertex(10, 10, 0, Color.White, 0.5f, 1));
        _screen.Game.RunFrames();
        Assert.Empty(mesh.Quads);

        graphic.AddTriangle(0, 1, 2);
        graphic.MarkVerticesDirty();
        _screen.Game.RunFrames();
        Assert.Equal(new Vector4(0.5f, 1, 0, 0), Assert.Single(mesh.Quads)[2].uv0);

        graphic.Clear();
        graphic.MarkVerticesDirty();
        _screen.Game.RunFrames();
        Assert.Empty(mesh.Quads);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void UIRawImageRectMask_CropsImageToWindow(bool isStretched)
    {
        var window = _image.AddComponent<UIRawImageRectMask>();
        window.MaskRect = _screen.Add<RawImage>("window", _screen.Root, 100, 0, 50, 200).UIRect;
        if (isStretched)
            window.MaskRect.Stretch(Vector2.Zero, Vector2.One, new Vector2(100, 0), new Vector2(150, 200) - _screen.Root.Rect.Size);
        window.Type = ComponentType.Image;
        _image.Sprite = new Sprite(new Texture2D(8, 8), new Rect(0, 0, 8, 8), Vector2.Zero);
        var mesh = _image.AddComponent<MeshReader>();
        _screen.Game.RunFrames();
        Check(0, 0.5f);
        _image.UIRect.AnchoredPosition += new Vector2(50, 0);
        _screen.Game.RunFrames();
        Check(-50, 0.25f);

        void Check(float left, float uvLeft)
        {
            var vertices = Assert.Single(mesh.Quads);
            Assert.Equal((left, left + 50), (vertices[0].position.X, vertices[2].position.X));
            Assert.Equal((uvLeft, uvLeft + 0.25f), (vertices[0].uv0.X, vertices[2].uv0.X));
        }
    }
}
