namespace AppCode.Tests.presentation;

public sealed class MotionTests : IDisposable
{
    private readonly TestGame _game = new();
    private readonly SceneObject _object = new("Sign");

    public void Dispose() => _game.Dispose();

    [Fact]
    public void ShakeImage_ShakesThenPauses()
    {
        var shake = _object.AddComponent<ShakeImage>();
        shake.Play();
        var angles = new float[24];
        for (var i = 0; i < angles.Length; i++)
        {
            _game.RunFrames();
            angles[i] = _object.Transform.LocalRotation.Z;
        }

        // Twelve steps of two frames each, then three seconds without rotation.
        Assert.Equal(MathF.Sin(15.625f / 2 * MathF.PI / 180), angles[0], 0.001);
        Assert.True(angles[1] > angles[0]);
        Assert.True(angles[5] < 0);
        Assert.Equal(0, angles[23], 0.001);
        _game.RunFrames(190);
        Assert.Equal(0, _object.Transform.LocalRotation.Z, 0.001);
        _game.RunFrames(4);
        Assert.NotEqual(0, _object.Transform.LocalRotation.Z, 0.001);
        shake.Stop();
        _game.RunFrames();
        Assert.Equal(0, _object.Transform.LocalRotation.Z, 0.001);
    }

    [Fact]
    public void MoveToWithSpd_ArrivesOnTime_WhileGameIsPaused()
    {
        _game.Engine.Clock.TimeScale = 0;
        var mover = _object.AddComponent<MoveToWithSpd>();
        var transform = _object.Transform;
        transform.LocalPosition = new Vector3(2, 5, 2);
        mover.MoveTo(10, 0, 2);
        _game.RunFrames(64);
        Assert.Equal(0, Vector3.Distance(new Vector3(6, 5, 1), transform.LocalPosition), 0.01);
        _game.RunFrames(65);
        Assert.Equal((new Vector3(10, 0, 0), false), (transform.LocalPosition, mover.moveFlag));

        mover.MoveTo(3, 4, 0);
        Assert.Equal(new Vector3(3, 0, 4), transform.LocalPosition);
    }

    [Theory]
    [InlineData(10, 0, 5, 10, 0)]
    [InlineData(0.5f, 0, 0, 0, 0)]
    public void GuidAnim_RepeatsDragAnimation(float length, float first, float second, float third, float fourth)
    {
        _object.AddComponent<GuidAnim>().BeginDrag(0, 0, 0, length, 0, 0, 5);
        foreach (var expected in (float[])[first, second, third, fourth])
        {
            _game.RunFrames();
            Assert.Equal(expected, _object.Transform.LocalPosition.X);
        }
    }

    [Fact]
    public void RectMaskEx_PassesBoundsToShaders()
    {
        var child = new SceneObject("Flame");
        child.Transform.SetParent(_object.AddComponent<UIRect>());
        var renderer = child.AddComponent<MeshRenderer>();
        renderer.SharedMaterial = new Material(Shader.Find("UI/Default"));
        _object.GetComponent<UIRect>()!.SizeDelta = new Vector2(40, 20);
        _object.AddComponent<RectMaskEx>();
        var values = renderer.Material!.Properties;
        Assert.Equal((-20f, 10f), (values.GetFloat(Shader.PropertyId("_MinX")), values.GetFloat(Shader.PropertyId("_MaxY"))));
        _object.GetComponent<UIRect>()!.SizeDelta = new Vector2(60, 20);
        _game.RunFrames();
        Assert.Equal(-30, values.GetFloat(Shader.PropertyId("_MinX")));
    }
}
