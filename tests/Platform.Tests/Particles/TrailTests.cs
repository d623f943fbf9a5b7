namespace Platform.Tests.Particles;

public sealed class TrailTests : IDisposable
{
    private readonly TestGame _game = new();
    private readonly TrailRenderer _trail = new SceneObject("arrow").AddComponent<TrailRenderer>();

    public TrailTests() => (_trail.Lifetime, _trail.Width) = (0.5f, 0);

    public void Dispose() => _game.Dispose();

    [Fact]
    public void TrailLength_CoversDistanceWithinItsTime()
    {
        Move(frames: 128);

        Assert.Equal(32, _trail.WorldBounds.Size.X, 1.5);
    }

    [Fact]
    public void DisabledTrail_IsCleared()
    {
        Move(frames: 20);
        _trail.Enabled = false;
        Move(frames: 20);
        _trail.Enabled = true;
        Move(frames: 3);

        Assert.Equal(2, _trail.WorldBounds.Size.X, 0.1);
    }

    /// <summary>Moves by one unit per frame.</summary>
    private void Move(int frames)
    {
        for (var i = 0; i < frames; i++)
        {
            _trail.Transform.Position += Vector3.UnitX;
            _game.RunFrames();
        }
    }
}
