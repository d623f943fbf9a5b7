namespace Platform;

public sealed partial class ParticleSystem
{
    /// <summary>Seconds in which particles come; then it ends or begins again.</summary>
    [Saved]
    public float Duration { get; set; } = 5;

    [Saved]
    public bool Loops { get; set; } = true;

    /// <summary>Whether it plays whenever its object wakes.</summary>
    [Saved]
    public bool PlaysAtStart { get; set; } = true;

    /// <summary>The same seed gives the same particles; 0 gives others each time.</summary>
    [Saved]
    public int Seed { get; set; }

    /// <summary>Whether particles stay where they are when the object moves.</summary>
    [Saved]
    public bool UsesWorldSpace { get; set; }

    /// <summary>Particles a second.</summary>
    [Saved]
    public float Rate { get; set; } = 10;

    /// <summary>Particles that come at once at the start of each round.</summary>
    [Saved]
    public int Burst { get; set; }

    /// <summary>While there are as many, no new ones come.</summary>
    [Saved]
    public int MostParticles { get; set; } = 1000;

    /// <summary>The longest life in seconds.</summary>
    [Saved]
    public float StartLifetime { get; set; } = 5;

    [Saved]
    public float StartSpeed { get; set; } = 1;

    /// <summary>Width and height.</summary>
    [Saved]
    public float StartSize { get; set; } = 1;

    /// <summary>By which part, from 0 to 1, lifetime, speed and size may fall short.</summary>
    [Saved]
    public float Variation { get; set; }

    /// <summary>Particles begin on a flat disc of this radius.</summary>
    [Saved]
    public float Radius { get; set; }

    /// <summary>Degrees by which they may leave another way than up: 0 is a jet, 180 is all around.</summary>
    [Saved]
    public float Angle { get; set; } = 25;

    /// <summary>What a second adds to the velocity, such as weight or wind.</summary>
    [Saved]
    public Vector3 Force { get; set; }

    /// <summary>The part of its speed that a particle loses in a second.</summary>
    [Saved]
    public float Drag { get; set; }

    /// <summary>Whether particles begin turned by chance.</summary>
    [Saved]
    public bool IsTurned { get; set; }

    /// <summary>The most degrees that a particle turns in a second, either way.</summary>
    [Saved]
    public float Spin { get; set; }

    /// <summary>Seconds of its way by which a particle is drawn longer; 0 draws it square.</summary>
    [Saved]
    public float Stretch { get; set; }

    /// <summary>The part of the start size over the life, both from 0 to 1; none keeps it.</summary>
    [Saved]
    public Curve? SizeOverLife
    {
        get;
        set => SetLife(ref field, value);
    }

    /// <summary>Colours from birth to death, evenly spread; none is white.</summary>
    [Saved]
    public Color[] ColorOverLife
    {
        get;
        set => SetLife(ref field, value);
    }
        = [];

    private void SetLife<T>(ref T field, T value)
    {
        field = value;
        _look.Set(SizeOverLife, ColorOverLife);
    }
}
