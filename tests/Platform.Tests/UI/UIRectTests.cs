namespace Platform.Tests.UI;

public sealed class UIRectTests : IDisposable
{
    private readonly Screen _screen = new();

    public void Dispose() => _screen.Dispose();

    [Fact]
    public void AnchoredRect_FollowsParent()
    {
        var rect = _screen.Add<Image>("i", _screen.Root).UIRect;
        rect.AnchorMin = Vector2.Zero;
        rect.AnchorMax = new Vector2(1, 0);
        rect.OffsetMin = new Vector2(10, 20);
        rect.OffsetMax = new Vector2(-30, 60);
        Assert.Equal(new Vector2(1240, 40), rect.Rect.Size);

        _screen.Game.Window.Width = 1000;
        _screen.Game.RunFrames();

        Assert.Equal(new Vector2(960, 40), rect.Rect.Size);
        Assert.Equal(new Vector2(10, 20), rect.OffsetMin);
        Assert.True(rect.Position.IsCloseTo(new Vector3(490, 40, 0)));
    }

    [Fact]
    public void RectProperties_AreConsistent()
    {
        var rect = _screen.Add<Image>("i", _screen.Root, 100, 100, 200, 50).UIRect;
        rect.Pivot = new Vector2(0, 1);
        Assert.Equal(new Rect(0, -50, 200, 50), rect.Rect);

        rect.SetSize(0, 300);
        rect.SetInset(RectEdge.Top, 15, 40);
        Assert.Equal(new Vector2(300, 40), rect.Rect.Size);
        Assert.Equal(720 - 15, rect.Position.Y, 0.01);

        rect.LocalPosition = Vector3.Zero;
        Assert.Equal(new Vector2(640, -360), rect.AnchoredPosition);

        Span<Vector3> corners = stackalloc Vector3[4];
        rect.GetWorldCorners(corners);
        Assert.True(corners[0].IsCloseTo(new Vector3(640, 320, 0)) && corners[2].IsCloseTo(new Vector3(940, 360, 0)));
        Assert.Equal(new Rect(0, -40, 300, 40), rect.GetBoundsIn(_screen.Root));
    }

    [Fact]
    public void SetParent_KeepsWorldOrLocalPosition()
    {
        var outer = _screen.Add<Image>("outer", _screen.Root, 200, 200, 400, 400).UIRect;
        var world = _screen.Add<Image>("seen", _screen.Root, 10, 10, 20, 20).UIRect;
        var local = _screen.Add<Image>("local", _screen.Root, 10, 10, 20, 20).UIRect;

        world.SetParent(outer);
        local.SetParent(outer, keepWorldPosition: false);

        Assert.True(world.Position.IsCloseTo(new Vector3(20, 20, 0)));
        Assert.True(local.Position.IsCloseTo(new Vector3(220, 220, 0)));
    }

    [Theory]
    [InlineData(0, 2f)]
    [InlineData(1, 0.5f)]
    [InlineData(0.5f, 1f)]
    public void CanvasScaler_FollowsWidthOrHeight(float match, float expected)
    {
        var scaler = _screen.Canvas.AddComponent<CanvasScaler>();
        scaler.ReferenceResolution = new Vector2(640, 1440);
        scaler.HeightWeight = match;

        _screen.Game.RunFrames();

        Assert.Equal(expected, _screen.Canvas.ScaleFactor, 0.0001f);
        Assert.Equal(1280 / expected, _screen.Root.Rect.width, 0.01f);
    }

    [Fact]
    public void DisabledCanvasScaler_LeavesOneUnitPerPixel()
    {
        var scaler = _screen.Canvas.AddComponent<CanvasScaler>();
        scaler.ReferenceResolution = new Vector2(640, 360);
        _screen.Game.RunFrames();
        Assert.Equal(640, _screen.Root.Rect.width);

        scaler.Enabled = false;
        _screen.Game.RunFrames();

        Assert.Equal(1280, _screen.Root.Rect.width);
    }

    [Fact]
    public void CanvasWithCamera_IsPlacedInFrontOfIt()
    {
        var camera = new SceneObject("UICamera").AddComponent<Camera>();
        camera.IsOrthographic = true;
        camera.OrthographicSize = 3.6f;
        _screen.Canvas.WorldCamera = camera;
        var rect = _screen.Add<Image>("i", _screen.Root, 0, 0, 100, 100).UIRect;

        var outer = new SceneObject("UIRoot").Transform;
        (outer.Position, outer.EulerAngles) = (new Vector3(0.1f, 7.3f, 0), new Vector3(10, 20, 30));
        _screen.Root.SetParent(outer);
        _screen.Game.RunFrames();

        Span<Vector3> corners = stackalloc Vector3[4];
        _screen.Root.GetWorldCorners(corners);
        Assert.True(Vector3.Distance(corners[2], new Vector3(6.4f, 3.6f, 100)) < 0.001f);
        Assert.True(ScreenSpace.TryGetLocalPoint(rect, new Vector2(75, 50), camera, out var point));
        Assert.Equal(new Vector2(25, 0), Vector2.Round(point));
        Assert.Equal("i", Assert.Single(_screen.HitsAt(20, 20)));

        var mesh = _screen.Batches[0].Mesh;
        var version = mesh.Version;
        _screen.Game.RunFrames(5);
        Assert.Equal(version, mesh.Version);
    }

    [Fact]
    public void CanvasOfCameraWithTexture_FillsTexture_AndLeavesWindow()
    {
        var camera = new SceneObject("c").AddComponent<Camera>();
        _screen.Canvas.WorldCamera = camera;
        _screen.Add<Image>("i", _screen.Root);
        Assert.Equal(["i"], _screen.HitsAt(50, 50));

        camera.Enabled = false;
        Assert.Empty(_screen.HitsAt(50, 50));

        camera.Enabled = true;
        camera.TargetTexture = new RenderTexture(256, 128);

        Assert.Empty(_screen.HitsAt(50, 50));
        Assert.Equal(new Vector2(256, 128), _screen.Root.Rect.Size);
    }

    [Fact]
    public void NestedCanvas_KeepsItsRect_WhenParentedLater()
    {
        var panel = new SceneObject("panel").AddComponent<UIRect>();
        var badge = _screen.Add<Canvas>("badge", panel, 30, 20, 50, 40).UIRect;
        _screen.Game.RunFrames();
        Assert.Equal(new Vector2(1280, 720), badge.Rect.Size);

        panel.SetParent(_screen.Root, keepWorldPosition: false);
        _screen.Game.RunFrames();
        Assert.Equal(new Vector2(50, 40), badge.Rect.Size);
        Assert.Equal(new Vector2(55, 40), badge.AnchoredPosition);
    }

    [Fact]
    public void OnRectChanged_RunsOnce_AfterWindowResize()
    {
        var counter = _screen.Add<RectCounter>("c", _screen.Root);
        counter.UIRect.Stretch(Vector2.Zero, Vector2.One, Vector2.Zero, Vector2.Zero);
        _screen.Game.RunFrames();
        counter.count = 0;

        _screen.Game.Window.Height = 500;
        _screen.Game.RunFrames(3);

        Assert.Equal(1, counter.count);
    }

    private sealed class RectCounter : UIComponent
    {
        public int count;

        protected internal override void OnRectChanged() => count++;
    }
}
