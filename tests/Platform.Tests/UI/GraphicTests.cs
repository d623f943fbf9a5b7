namespace Platform.Tests.UI;

public sealed class GraphicTests : IDisposable
{
    private readonly Screen _screen = new();

    public void Dispose() => _screen.Dispose();

    [Fact]
    public void SimpleImage_HasVertices_FromLowerLeft()
    {
        var image = AddImage(ImageType.Simple);
        var vertices = MeshOf(image);

        Assert.Equal([new(-50, -50), new(-50, 50), new(50, 50), new(50, -50)], vertices.Select(vertex => Flat(vertex.position)));
        Assert.Equal(new Vector4(0.25f, 0, 0, 0), vertices[0].uv0);
        Assert.Equal(new Vector4(0.75f, 1, 0, 0), vertices[2].uv0);

        image.PreserveAspect = true;
        Assert.Equal(new Vector2(-25, -50), Flat(MeshOf(image)[0].position));
    }

    [Theory]
    [InlineData(ImageType.Sliced, 36, -46, 0.75f, 1)]
    [InlineData(ImageType.Tiled, 4 * 5 * 3, -30, 0.75f, 0.5f)]
    [InlineData(ImageType.Filled, 4, -25, 0.375f, 1)]
    public void SlicedTiledAndFilledImages_SplitTheirRectangle(ImageType type, int count, float firstCut, float lastU, float lastV)
    {
        var image = AddImage(type);
        image.FillAmount = 0.25f;
        var vertices = MeshOf(image);

        Assert.Equal(count, vertices.Count);
        Assert.Equal(firstCut, vertices.Select(vertex => vertex.position.X).Where(x => x > -50).Min(), 0.01f);
        Assert.Equal(type == ImageType.Filled ? -25 : 50, vertices.Max(vertex => vertex.position.X), 0.01f);
        Assert.Equal(new Vector4(lastU, lastV, 0, 0), vertices[^2].uv0);
    }

    [Theory]
    [InlineData(FillMethod.Horizontal, true, 25, -50, 0.625f, 0)]
    [InlineData(FillMethod.Vertical, false, -50, -50, 0.25f, 0)]
    [InlineData(FillMethod.Vertical, true, -50, 25, 0.25f, 0.75f)]
    public void FilledImage_GrowsFromSelectedSide(FillMethod method, bool isReversed, float x, float y, float u, float v)
    {
        var image = AddImage(ImageType.Filled);
        (image.FillMethod, image.FillReversed, image.FillAmount) = (method, isReversed, 0.25f);
        var vertex = MeshOf(image)[0];
        Assert.Equal((new Vector2(x, y), new Vector4(u, v, 0, 0)), (Flat(vertex.position), vertex.uv0));
    }

    [Theory]
    [InlineData(0.5f, 0.5f)]
    [InlineData(0.75f, 0.75f)]
    [InlineData(0.125f, 0.125f)]
    public void RadialImage_CoversExpectedArea(float amount, float expected)
    {
        var image = AddImage(ImageType.Filled);
        (image.FillMethod, image.FillAmount) = (FillMethod.Radial, amount);
        var stream = StreamOf(image);

        var area = 0f;
        for (var i = 0; i < stream.Count; i += 3)
        {
            var (a, b, c) = (Flat(stream[i].position), Flat(stream[i + 1].position), Flat(stream[i + 2].position));
            area -= ((b.X - a.X) * (c.Y - a.Y) - (b.Y - a.Y) * (c.X - a.X)) / 2;
        }

        Assert.Equal(expected * 10000, area, 1f);
    }

    [Fact]
    public void MeshEffects_RunInComponentOrder_OncePerUpdate()
    {
        var image = _screen.Add<Image>("i", _screen.Root);
        image.AddComponent<Shadow>().EffectDistance = new Vector2(3, -4);
        var recorder = image.AddComponent<MeshRecorder>();
        image.Color = Color.Black;
        image.Color = Color.White;
        _screen.Game.RunFrames(3);

        Assert.Equal(1, recorder.runs);
        Assert.Equal(8, recorder.vertices.Count);
        Assert.Equal(new Vector2(-47, -54), Flat(recorder.vertices[0].position));
        Assert.Equal(new Color32(0, 0, 0, 128), recorder.vertices[0].color);
        Assert.Equal(new Vector2(-50, -50), Flat(recorder.vertices[4].position));
    }

    [Fact]
    public void Shadow_KeepsItsDistance_WhenCanvasIsScaledUp()
    {
        var image = _screen.Add<Image>("i", _screen.Root);
        image.AddComponent<Shadow>();
        _screen.Canvas.ScaleFactor = 0.5f;
        _screen.Game.RunFrames();
        Assert.Equal(-48, image.Shapes[0].Vertices[0].Position.X);

        _screen.Canvas.ScaleFactor = 2;
        _screen.Game.RunFrames();
        Assert.Equal(-49, image.Shapes[0].Vertices[0].Position.X);
    }

    [Fact]
    public void TriangleStream_RoundTripsQuad()
    {
        var mesh = new UIMeshBuilder();
        mesh.AddRect(Vector2.Zero, Vector2.One, new Vector4(0, 0, 1, 1), Color.White);
        var stream = new List<UIVertex>();
        mesh.AppendTrianglesTo(stream);
        Assert.Equal([new(0, 0), new(0, 1), new(1, 1), new(1, 1), new(1, 0), new(0, 0)], stream.Select(vertex => Flat(vertex.position)));

        mesh.Clear();
        mesh.AddTriangles(stream);
        Assert.Equal((6, 6), (mesh.VertexCount, mesh.IndexCount));
    }

    [Fact]
    public void Batches_MergeSimilarElements_UnlessOthersAreBetween()
    {
        var texture = new Texture2D(4, 4);
        for (var i = 0; i < 20; i++)
        {
            _screen.Add<Image>("back", _screen.Root, 0, i * 30, 100, 30);
            _screen.Add<RawImage>("front", _screen.Root, 10, i * 30 + 5, 20, 20).Texture = texture;
        }

        _screen.Game.RunFrames();
        Assert.Equal([null, texture], _screen.Batches.Select(batch => batch.Texture));

        _screen.Add<Image>("top", _screen.Root, 0, 0, 100, 600);
        _screen.Game.RunFrames();
        Assert.Equal([null, texture, null], _screen.Batches.Select(batch => batch.Texture));
        Assert.Equal([20 * 6, 20 * 6, 6], _screen.Batches.Select(batch => batch.IndexCount));
    }

    [Fact]
    public void Mask_ClipsChildrenAndTheirHits()
    {
        var view = _screen.Add<Mask>("view", _screen.Root, 100, 100, 50, 50);
        _screen.Add<Image>("inside", view.UIRect, -20, -20, 200, 200);
        Assert.Empty(_screen.HitsAt(90, 90));
        Assert.Equal(["inside"], _screen.HitsAt(110, 110));
        Assert.Equal(new Rect(100, 100, 50, 50), Assert.Single(_screen.Batches).ClipRect);

        view.UIRect.AnchoredPosition += new Vector2(2000, 0);
        _screen.Game.RunFrames();
        Assert.Empty(_screen.Batches);
    }

    [Fact]
    public void ShapeMask_AcceptsHits_OnlyInsideItsImage()
    {
        var outer = AddDisc(_screen.Root, 100, 100, 200);
        var inner = AddDisc(outer.UIRect, 100, 0, 200);
        inner.ShowGraphic = false;
        _screen.Add<Image>("content", inner.UIRect, -300, -300, 900, 900);

        Assert.Equal(["content", "mask", "mask"], _screen.HitsAt(250, 200));
        Assert.Equal(["mask"], _screen.HitsAt(150, 200));
        Assert.Empty(_screen.HitsAt(105, 105));
        Assert.Empty(_screen.HitsAt(350, 200));

        inner.Enabled = false;
        Assert.Equal(["content", "mask", "mask"], _screen.HitsAt(250, 200));
        Assert.Equal(["content", "mask"], _screen.HitsAt(150, 200));
    }

    [Fact]
    public void Batches_Update_WhenElementsMoveFadeOrHide()
    {
        var image = _screen.Add<RawImage>("i", _screen.Root);
        var group = image.AddComponent<CanvasGroup>();
        _screen.Game.RunFrames();
        var mesh = _screen.Batches[0].Mesh;
        Assert.Equal(Vector3.Zero, mesh.Vertices[0]);

        image.Transform.LocalPosition += new Vector3(5, 0, 0);
        group.Alpha = 0.5f;
        image.UvRect = new Rect(0.25f, 0, 1, 1);
        _screen.Game.RunFrames();
        Assert.Equal((5f, 0.5f, 0.25f), (mesh.Vertices[0].X, mesh.Colors[0].W, mesh.GetUvs(0)[0].X));

        image.SceneObject.SetActive(false);
        _screen.Game.RunFrames();
        Assert.Empty(_screen.Batches);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Text_IsAlignedToPixels_InScaledCanvas(bool hasCamera)
    {
        _screen.Canvas.ScaleFactor = 1.37f;
        if (hasCamera)
        {
            _screen.Canvas.WorldCamera = new SceneObject("c").AddComponent<Camera>();
            _screen.Canvas.WorldCamera.Transform.Position = new Vector3(3, -5, 20);
        }

        var text = _screen.Add<Text>("t", _screen.Root, 10.3f, 20.7f, 200, 50);
        text.Content = "Hello 世界";
        text.Alignment = TextAlignment.MiddleCenter;
        _screen.Game.RunFrames();

        var mesh = _screen.Batches[0].Mesh;
        foreach (var vertex in mesh.Vertices[..(text.Content.Length * 4)])
            Assert.True(Vector3.Distance(vertex, Vector3.Round(vertex)) < 0.01f);
    }

    [Fact]
    public void Text_IsDrawnAtNewSize_AfterMovingToCanvasWithOtherScale()
    {
        var text = _screen.Add<Text>("t", _screen.Root);
        text.Content = "o";
        _screen.Game.RunFrames();
        var height = text.Generator.Lines[0].Height;

        var other = _screen.Add<Canvas>("other", null);
        other.ScaleFactor = 3;
        text.Transform.SetParent(other.Transform, keepWorldPosition: false);
        _screen.Game.RunFrames();

        Assert.True(text.Generator.Lines[0].Height > height * 2);
    }

    [Fact]
    public void Text_StaysAtTop_WhenItsRectangleGrows()
    {
        var text = _screen.Add<Text>("t", _screen.Root, 0, 0, 200, 50);
        text.Content = "o";
        var top = MeshOf(text)[0].position.Y;
        text.UIRect.SetSize(1, 90);
        _screen.Game.RunFrames();

        Assert.Equal(top + 20, text.GetComponent<MeshRecorder>()!.vertices[0].position.Y);
    }

    private static Vector2 Flat(Vector3 value) => new(value.X, value.Y);

    private Image AddImage(ImageType type)
    {
        var sprite = new Sprite(new Texture2D(40, 40), new Rect(10, 0, 20, 40), new Vector2(0.5f), new Vector4(4, 5, 6, 7));
        var image = _screen.Add<Image>("i", _screen.Root);
        (image.Sprite, image.Type) = (sprite, type);
        return image;
    }

    private ShapeMask AddDisc(UIRect parent, float x, float y, float size)
    {
        var image = _screen.Add<RawImage>("mask", parent, x, y, size, size);
        image.Texture = TestImages.MakeDisc(32);
        return image.AddComponent<ShapeMask>();
    }

    private List<UIVertex> MeshOf(Graphic graphic)
    {
        var recorder = graphic.AddComponent<MeshRecorder>();
        _screen.Game.RunFrames();
        return recorder.vertices;
    }

    private List<UIVertex> StreamOf(Graphic graphic)
    {
        MeshOf(graphic);
        return graphic.GetComponent<MeshRecorder>()!.stream;
    }

    private sealed class MeshRecorder : MeshEffect
    {
        public int runs;
        public List<UIVertex> vertices = [];
        public List<UIVertex> stream = [];

        public override void ModifyMesh(UIMeshBuilder vh)
        {
            runs++;
            vertices = [.. vh.Vertices];
            stream.Clear();
            vh.AppendTrianglesTo(stream);
        }
    }
}
