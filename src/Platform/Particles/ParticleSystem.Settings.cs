namespace Platform;

public sealed partial class ParticleSystem
{
    /// <summary>Length of an emission cycle in seconds. After one cycle, the emission ends, unless the system loops.</summary>
    [Saved]
    public float Duration { get; set; } = 5;

    [Saved]
    public bool Loops { get; set; } = true;

    /// <summary>Whether the system starts whenever the component is enabled.</summary>
    [Saved]
    public bool PlaysOnEnable { get; set; } = true;

    /// <summary>Equal seeds produce equal particles. 0 uses a random seed.</summary>
    [Saved]
    public int Seed { get; set; }

    /// <summary>Whether existing particles stay in place when the object moves.</summary>
    [Saved]
    public bool UsesWorldSpace { get; set; }

    /// <summary>Particles per second.</summary>
    [Saved]
    public float EmissionRate { get; set; } = 10;

    /// <summary>Number of particles that are emitted together at the start of each cycle.</summary>
    [Saved]
    public int BurstCount { get; set; }

    /// <summary>Maximum number of particles. No more are emitted until some have expired.</summary>
    [Saved]
    public int MaxParticles { get; set; } = 1000;

    /// <summary>Maximum lifetime in seconds.</summary>
    [Saved]
    public float StartLifetime { get; set; } = 5;

    [Saved]
    public float StartSpeed { get; set; } = 1;

    [Saved]
    public float StartSize { get; set; } = 1;

    /// <summary>Maximum fraction by which lifetime, speed and size are randomly reduced, from 0 to 1.</summary>
    [Saved]
    public float Variation { get; set; }

    /// <summary>Particles start on a flat disc of this radius.</summary>
    [Saved]
    public float Radius { get; set; }

    /// <summary>
    /// Maximum angle between a particle's direction and the up direction, in degrees. 0 emits a jet, and 180 emits in all directions.
    /// </summary>
    [Saved]
    public float SpreadAngle { get; set; } = 25;

    /// <summary>Acceleration in world space, such as gravity or wind.</summary>
    [Saved]
    public Vector3 Acceleration { get; set; }

    /// <summary>Fraction of its speed that a particle loses per second.</summary>
    [Saved]
    public float Drag { get; set; }

    /// <summary>Whether particles start with a random rotation.</summary>
    [Saved]
    public bool HasRandomRotation { get; set; }

    /// <summary>Maximum rotation in degrees per second, in either direction.</summary>
    [Saved]
    public float Spin { get; set; }

    /// <summary>Lengthens each particle by the distance that it travels in this many seconds. 0 draws squares.</summary>
    [Saved]
    public float Stretch { get; set; }

    /// <summary>Fraction of the start size over the lifetime, both from 0 to 1. Null keeps the start size.</summary>
    [Saved]
    public Curve? SizeOverLifetime
    {
        get;
        set => SetCurveProperty(ref field, value);
    }

    /// <summary>Evenly spaced colors over the lifetime. Empty is white.</summary>
    [Saved]
    public Color[] ColorsOverLifetime
    {
        get;
        set => SetCurveProperty(ref field, value);
    }
        = [];

    private void SetCurveProperty<T>(ref T field, T value)
    {
        field = value;
        _curves.SetCurves(SizeOverLifetime, ColorsOverLifetime);
    }
}
