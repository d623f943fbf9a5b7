namespace Platform;

/// <summary>Emits particles such as smoke, sparks or dust.</summary>
public sealed partial class ParticleSystem : QuadRenderer, IEffectStep
{
    /// <summary>Maximum seconds per simulation step. Longer steps would make the particles' paths inaccurate.</summary>
    private const float MaxStepSeconds = 0.1f;

    /// <summary>Maximum seconds that one call of <see cref="Advance"/> simulates.</summary>
    private const float MaxAdvanceSeconds = 1000;

    private readonly LifetimeCurves _curves = new();
    private Particle[] _particles = [];
    private Random _random = null!;

    /// <summary>Whether nothing was emitted since <see cref="Play"/>.</summary>
    private bool _isStarting;

    /// <summary>Seconds since the start of the current cycle.</summary>
    private float _time;

    /// <summary>Number of particles to emit. The fraction is carried over to the next frame.</summary>
    private float _pendingParticleCount;

    // The bounding box of all particles.
    private Vector3 _boundsMin;
    private Vector3 _boundsMax;

    /// <summary>Whether the system was started and neither stopped nor finished.</summary>
    public bool IsPlaying { get; private set; }

    /// <summary>Number of living particles.</summary>
    public int ParticleCount { get; private set; }

    /// <summary>Starts from the beginning, unless the system is still emitting particles.</summary>
    public void Play()
    {
        if (IsPlaying && _time < Duration)
            return;

        (IsPlaying, _isStarting) = (true, true);
    }

    /// <summary>Stops emitting particles. Existing particles live on until they expire.</summary>
    public void Stop() => IsPlaying = false;

    public void Clear() => ParticleCount = 0;

    /// <summary>Simulates the given seconds immediately, regardless of the game time.</summary>
    public void Advance(float seconds)
    {
        // Subtracting a small step from a huge float doesn't change it, so the loop would never end.
        seconds = Math.Min(seconds, MaxAdvanceSeconds);
        while (seconds > 0)
        {
            var step = Math.Min(seconds, MaxStepSeconds);
            seconds -= step;
            MoveParticles(step);
            if (IsPlaying)
                EmitParticles(step);
        }
    }

    void IEffectStep.EffectStep(in FrameTime time)
    {
        if (IsPlaying || ParticleCount > 0)
            Advance(time.DeltaTime);
    }

    protected internal override void OnEnabled()
    {
        base.OnEnabled();
        if (PlaysOnEnable)
            Play();
    }

    protected internal override void OnDisabled()
    {
        Stop();
        Clear();
        base.OnDisabled();
    }

    private void MoveParticles(float seconds)
    {
        var aliveCount = 0;
        var acceleration = UsesWorldSpace ? Acceleration : Vector3.Transform(Acceleration, Quaternion.Conjugate(Transform.Rotation));
        var velocityChange = acceleration * seconds;
        var damping = Math.Max(1 - Drag * seconds, 0);
        var (min, max) = (new Vector3(float.PositiveInfinity), new Vector3(float.NegativeInfinity));
        var particles = _particles.AsSpan(0, ParticleCount);
        for (var i = 0; i < particles.Length; i++)
        {
            ref var particle = ref particles[i];
            particle.NormalizedAge += particle.NormalizedAgePerSecond * seconds;
            if (particle.NormalizedAge >= 1)
                continue;

            particle.Velocity = (particle.Velocity + velocityChange) * damping;
            particle.Position += particle.Velocity * seconds;
            particle.Rotation += particle.AngularVelocity * seconds;
            min = Vector3.Min(min, particle.Position);
            max = Vector3.Max(max, particle.Position);

            // Particles keep their order so that transparent ones don't flicker.
            if (aliveCount != i)
                particles[aliveCount] = particle;
            aliveCount++;
        }

        ParticleCount = aliveCount;
        (_boundsMin, _boundsMax) = (min, max);
    }

    private void EmitParticles(float seconds)
    {
        if (_isStarting)
        {
            // Play can't do this, since it runs when the component is added, before scripts can set the properties.
            _isStarting = false;
            _random = new Random(Seed == 0 ? Engine.Current.Random.Range(1, int.MaxValue) : Seed);
            (_time, _pendingParticleCount) = (0, BurstCount);
        }

        if (_time < Duration)
            _pendingParticleCount += EmissionRate * seconds;
        var count = Math.Min((int)_pendingParticleCount, MaxParticles - ParticleCount);
        _pendingParticleCount -= (int)_pendingParticleCount;
        if (count > 0)
            AddParticles(count, seconds);

        _time += seconds;
        if (_time < Duration)
            return;

        if (Loops && Duration > 0)
        {
            _time %= Duration;
            _pendingParticleCount += BurstCount;
        }
        else if (ParticleCount == 0)
        {
            IsPlaying = false;
        }
    }

    private void AddParticles(int count, float seconds)
    {
        var newCount = ParticleCount + count;
        if (newCount > _particles.Length)
            Array.Resize(ref _particles, Math.Min(Math.Max(newCount, _particles.Length * 2), Math.Max(MaxParticles, newCount)));

        var toWorld = UsesWorldSpace ? Transform.LocalToWorld : Matrix4x4.Identity;
        for (var i = 0; i < count; i++)
        {
            ref var particle = ref _particles[ParticleCount++];
            particle = CreateParticle(toWorld);

            // Spread the new particles over the whole frame time.
            var age = seconds * i / count;
            particle.NormalizedAge = Math.Min(particle.NormalizedAgePerSecond * age, 1);
            particle.Position += particle.Velocity * age;
            _boundsMin = Vector3.Min(_boundsMin, particle.Position);
            _boundsMax = Vector3.Max(_boundsMax, particle.Position);
        }
    }

    private Particle CreateParticle(in Matrix4x4 toWorld)
    {
        var (sine, cosine) = MathF.SinCos(_random.NextSingle() * MathF.Tau);
        var distance = MathF.Sqrt(_random.NextSingle()) * Radius;

        // Distributes directions evenly over the spherical cap within the angle.
        var up = float.Lerp(1, MathF.Cos(SpreadAngle * MathF.PI / 180), _random.NextSingle());
        var side = MathF.Sqrt(Math.Max(1 - up * up, 0));
        var (sideSine, sideCosine) = MathF.SinCos(_random.NextSingle() * MathF.Tau);
        var direction = new Vector3(side * sideCosine, up, side * sideSine);
        return new Particle
        {
            Position = Vector3.Transform(new Vector3(cosine * distance, 0, sine * distance), toWorld),
            Velocity = Vector3.TransformNormal(direction * Vary(StartSpeed), toWorld),
            NormalizedAgePerSecond = 1 / Math.Max(Vary(StartLifetime), 0.001f),
            Size = Vary(StartSize),
            Rotation = HasRandomRotation ? _random.NextSingle() * MathF.Tau : 0,
            AngularVelocity = (_random.NextSingle() * 2 - 1) * Spin * MathF.PI / 180,
        };
    }

    private float Vary(float value) => value * (1 - Variation * _random.NextSingle());
}

/// <summary>A particle. Its vectors are in world or local space, depending on <see cref="ParticleSystem.UsesWorldSpace"/>.</summary>
internal struct Particle
{
    public Vector3 Position;

    /// <summary>Elapsed fraction of the lifetime, from 0 to 1.</summary>
    public float NormalizedAge;

    /// <summary>Distance per second.</summary>
    public Vector3 Velocity;

    public float NormalizedAgePerSecond;
    public float Size;

    /// <summary>Rotation in radians. <see cref="AngularVelocity"/> is in radians per second.</summary>
    public float Rotation;
    public float AngularVelocity;
}
