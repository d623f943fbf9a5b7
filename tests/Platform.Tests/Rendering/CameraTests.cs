namespace Platform.Tests.Rendering;

public sealed class CameraTests : IDisposable
{
    private readonly TestGame _game = new();
    private readonly Camera _camera = new SceneObject("camera").AddComponent<Camera>();

    public void Dispose() => _game.Dispose();

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WorldAndScreenPoints_ConvertBothWays(bool isOrthographic)
    {
        _camera.IsOrthographic = isOrthographic;
        _camera.Transform.Position = new Vector3(3, 8, -5);
        _camera.Transform.EulerAngles = new Vector3(35, 20, 0);
        var world = new Vector3(5, 0, 6);

        var screen = _camera.WorldToScreenPoint(world);

        AssertNear(world, _camera.ScreenToWorldPoint(screen));
        var ray = _camera.ScreenPointToRay(new Vector2(screen.X, screen.Y));
        AssertNear(world, ray.GetPoint(Vector3.Dot(world - ray.Origin, ray.Direction)));
        Assert.Equal(1, ray.Direction.Length(), 1e-5f);
    }

    [Fact]
    public void CopiedCamera_KeepsItsTarget()
    {
        _camera.TargetTexture = new RenderTexture(64, 64);

        Assert.Same(_camera.TargetTexture, _camera.SceneObject.Instantiate().GetComponent<Camera>()!.TargetTexture);
    }

    [Fact]
    public void WorldToViewportPoint_UsesLowerLeftOrigin_AndNegativeDepthBehindCamera()
    {
        // The field of view is 60 degrees, so the upper edge is at the distance × tan 30°.
        var edge = 10 * MathF.Tan(MathF.PI / 6);

        AssertNear(new Vector3(0.5f, 1, 10), _camera.WorldToViewportPoint(new Vector3(0, edge, 10)));
        AssertNear(new Vector3(1, 0.5f, 10), _camera.WorldToViewportPoint(new Vector3(edge * 1280 / 720, 0, 10)));
        Assert.Equal(-10, _camera.WorldToViewportPoint(new Vector3(1, 2, -10)).Z);
    }

    [Fact]
    public void Main_ReturnsEnabledWindowCamera_ThatRendersFirst()
    {
        _camera.DrawOrder = 5;
        var first = new SceneObject("first").AddComponent<Camera>();
        var model = new SceneObject("model").AddComponent<Camera>();
        (model.DrawOrder, model.TargetTexture) = (-5, new RenderTexture(8, 8));
        Assert.Same(first, Camera.Main);

        first.Enabled = false;
        Assert.Same(_camera, Camera.Main);
    }

    [Theory]
    [InlineData(0, 0, 10, true)]
    [InlineData(0, 0, -10, false)]
    [InlineData(20, 0, 10, false)]
    [InlineData(0, 0, 1001, true)]
    [InlineData(0, 0, 1010, false)]
    public void Frustum_ContainsPartiallyVisibleBounds(float x, float y, float z, bool isSeen)
    {
        var frustum = new Frustum(_camera.ViewProjection);

        Assert.Equal(isSeen, frustum.Intersects(new Bounds(new Vector3(x, y, z), new Vector3(2))));
    }

    private static void AssertNear(Vector3 expected, Vector3 actual) =>
        Assert.True(Vector3.Distance(expected, actual) < 0.002f, $"{actual} is not {expected}.");
}
