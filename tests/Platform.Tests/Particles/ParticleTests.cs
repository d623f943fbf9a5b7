namespace Platform.Tests.Particles;

public sealed class ParticleTests : IDisposable
{
    private readonly TestGame _game = new();
    private readonly ParticleSystem _smoke = new SceneObject("smoke").AddComponent<ParticleSystem>();

    public ParticleTests() => (_smoke.EmissionRate, _smoke.StartLifetime, _smoke.Duration) = (64, 1, 2);

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Particles_AreEmittedAtRate_AndDieAfterLifetime()
    {
        _game.RunFrames(65);
        Assert.InRange(_smoke.ParticleCount, 62, 65);

        _smoke.Stop();
        _game.RunFrames(66);
        Assert.Equal((0, false), (_smoke.ParticleCount, _smoke.IsPlaying));
    }

    [Theory]
    [InlineData(false, 0)]
    [InlineData(true, 5)]
    public void ParticleSystem_EndsWithLastParticle_UnlessLooping(bool loops, int count)
    {
        (_smoke.Loops, _smoke.EmissionRate) = (loops, 0);
        _smoke.BurstCount = 5;
        _smoke.Stop();
        _smoke.Play();
        _game.RunFrames(32);
        Assert.Equal(5, _smoke.ParticleCount);

        _game.RunFrames(100);
        Assert.Equal((count, loops), (_smoke.ParticleCount, _smoke.IsPlaying));
    }

    [Fact]
    public void Burst_IsEmitted_WhenSetAfterStart_WithoutDuration()
    {
        (_smoke.EmissionRate, _smoke.BurstCount, _smoke.Duration) = (0, 5, 0);
        _smoke.Advance(0.01f);
        Assert.Equal(5, _smoke.ParticleCount);
    }

    [Fact]
    public void Play_EmitsAnotherBurst_WhileOldParticlesAreAlive()
    {
        (_smoke.Loops, _smoke.EmissionRate, _smoke.BurstCount, _smoke.Duration) = (false, 0, 5, 0.1f);
        _smoke.Advance(0.2f);
        _smoke.Play();
        _smoke.Advance(0.01f);
        Assert.Equal(10, _smoke.ParticleCount);
    }

    [Fact]
    public void PausedGame_FreezesParticles_UntilAdvance()
    {
        _game.RunFrames(10);
        var count = _smoke.ParticleCount;
        _game.Engine.Clock.TimeScale = 0;
        _game.RunFrames(10);
        Assert.Equal(count, _smoke.ParticleCount);

        _smoke.Advance(0.25f);
        Assert.Equal(count + 16, _smoke.ParticleCount);
    }

    [Fact]
    public void ParticlesWithLifetimeBelowOneFrame_AreDrawn()
    {
        var camera = new SceneObject("camera").AddComponent<Camera>();
        (_smoke.StartLifetime, _smoke.EmissionRate) = (0.01f, 500);
        _smoke.Advance(0.05f);

        _smoke.Write(new QuadMesh(), camera);
        Assert.NotEqual(0, _smoke.ParticleCount);
    }

    [Theory]
    [InlineData(1e7f)]
    [InlineData(float.PositiveInfinity)]
    public void Advance_ReturnsQuickly_ForHugeDurations(float seconds)
    {
        _smoke.Advance(seconds);

        Assert.InRange(_smoke.ParticleCount, 62, 66);
    }

    [Fact]
    public void Activation_RestartsParticles()
    {
        _game.RunFrames(10);
        _smoke.SceneObject.SetActive(false);
        _smoke.SceneObject.SetActive(true);

        Assert.Equal((0, true), (_smoke.ParticleCount, _smoke.IsPlaying));
    }

    [Fact]
    public void EqualSeeds_GiveEqualParticles()
    {
        var bounds = new List<Bounds>();
        for (var i = 0; i < 2; i++)
        {
            var system = new SceneObject("seeded").AddComponent<ParticleSystem>();
            (system.Seed, system.Variation, system.Radius) = (7, 0.5f, 3);
            system.Stop();
            system.Play();
            system.Advance(2);
            bounds.Add(system.WorldBounds);
        }

        Assert.Equal(bounds[0], bounds[1]);
        Assert.NotEqual(Vector3.Zero, bounds[0].Extents);
    }

    [Theory]
    [InlineData(false, 10)]
    [InlineData(true, 3)]
    public void MovedObject_TakesParticlesAlong_UnlessInWorldSpace(bool usesWorldSpace, float x)
    {
        (_smoke.UsesWorldSpace, _smoke.StartSpeed) = (usesWorldSpace, 0);
        _smoke.Transform.Position = new Vector3(3, 0, 0);
        _smoke.Advance(0.5f);
        _smoke.Transform.Position = new Vector3(10, 0, 0);

        Assert.Equal(x, _smoke.WorldBounds.Center.X, 3);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Gravity_PullsParticlesDown_WhenTheirObjectIsRotated(bool usesWorldSpace)
    {
        (_smoke.UsesWorldSpace, _smoke.StartSpeed, _smoke.Acceleration) = (usesWorldSpace, 0, new Vector3(0, -10, 0));
        _smoke.Transform.EulerAngles = new Vector3(0, 0, 90);
        _smoke.Advance(0.5f);

        Assert.Equal(0, _smoke.WorldBounds.Center.X, 3);
        Assert.InRange(_smoke.WorldBounds.Center.Y, -2, -0.1f);
    }

    [Theory]
    [InlineData(0, 3, 3)]
    [InlineData(8, 1, 3)]       // half the speed is left, and half a second of it is seen
    public void ParticleSize_GrowsWithScaleAndSpeed(float speed, float scale, float length)
    {
        var camera = new SceneObject("camera").AddComponent<Camera>();
        camera.Transform.Position = new Vector3(0, 0, -10);
        (_smoke.EmissionRate, _smoke.BurstCount, _smoke.StartSpeed, _smoke.SpreadAngle) = (0, 1, speed, 0);
        (_smoke.Drag, _smoke.Stretch) = (5, 0.5f);
        _smoke.Stop();
        _smoke.Play();
        _smoke.Advance(0.2f);
        _smoke.Transform.LocalScale = new Vector3(scale);

        var quads = new QuadMesh();
        _smoke.Write(quads, camera);
        quads.UpdateMesh();

        Assert.Equal(length, Vector3.Distance(quads.Mesh.Vertices[0], quads.Mesh.Vertices[1]), 3);
    }

    [Fact]
    public void StretchedParticle_KeepsWidth_WithOrthographicCamera()
    {
        var camera = new SceneObject("camera").AddComponent<Camera>();
        camera.IsOrthographic = true;
        camera.Transform.Position = new Vector3(5, 0, -1);
        (_smoke.EmissionRate, _smoke.BurstCount, _smoke.SpreadAngle, _smoke.Stretch) = (0, 1, 0, 0.5f);
        _smoke.Stop();
        _smoke.Play();
        _smoke.Advance(0.2f);

        var quads = new QuadMesh();
        _smoke.Write(quads, camera);
        quads.UpdateMesh();

        Assert.Equal(1, Math.Abs(quads.Mesh.Vertices[0].X - quads.Mesh.Vertices[3].X), 3);
    }
}
