namespace AppCode.Tests.ui.Shapes;

/// <summary>An image of 200 × 200 units whose pivot is its middle.</summary>
public sealed class ShapeTests : IDisposable
{
    private readonly Screen _screen = new();
    private readonly Image _image;
    private readonly VertexHelper _mesh = new();

    public ShapeTests()
    {
        _image = _screen.Add<Image>("image", _screen.Root, 0, 0, 200, 200);
        _mesh.AddRect(new Vector2(-100), new Vector2(100), new Vector4(0, 0, 1, 1), Color.White);
    }

    public void Dispose() => _screen.Dispose();

    [Fact]
    public void RadarChart_CornersStandAtTheirShareOfTheReach()
    {
        var chart = _image.AddComponent<UIImage6EdgeHelper>();
        chart.SetEdges(1, 0.5f, 1, 1, 1, 1);
        chart.ModifyMesh(_mesh);
        Assert.Equal(7 * 4, _mesh.VertexCount);
        Assert.Equal(new Vector3(-100, 0, 0), _mesh.GetVertex(1).position);
        Assert.Equal(50, _mesh.GetVertex(5).position.Length(), 0.01f);
    }

    [Fact]
    public void Polygon_OfTwoPoints_IsEmpty()
    {
        var polygon = _image.AddComponent<UIImagePolygon>();
        polygon.SetPolygonPoints([Vector2.UnitX, Vector2.UnitY]);
        polygon.ModifyMesh(_mesh);
        Assert.Equal(0, _mesh.VertexCount);
    }

    [Theory]
    [InlineData(36, 37)]
    [InlineData(0, 1)]
    [InlineData(-1, 0)]
    public void Circle_ShowsThePictureAroundThePivot(int segments, int quads)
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
    public void Mirror_FillsTheOtherHalfWithThePictureReversed()
    {
        _image.AddComponent<UIImageMirror>().ModifyMesh(_mesh);
        Assert.Equal((0, 100), (_mesh.GetVertex(2).position.X, _mesh.GetVertex(4).position.X));
        Assert.Equal(0, _mesh.GetVertex(4).uv0.X);
    }

    [Fact]
    public void Window_CutsThePictureWhereItStands()
    {
        var window = _image.AddComponent<UIRawImageRectMask>();
        window.MaskRect = _screen.Add<RawImage>("window", _screen.Root, 100, 0, 50, 200).UIRect;
        window.Type = ComponentType.Image;
        window.ModifyMesh(_mesh);
        Assert.Equal((0, 50), (_mesh.GetVertex(0).position.X, _mesh.GetVertex(2).position.X));
    }
}
