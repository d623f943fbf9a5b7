namespace Platform;

/// <summary>A particle. Its vectors are in world or local space, depending on <see cref="ParticleSystem.UsesWorldSpace"/>.</summary>
internal struct Particle
{
    public Vector3 Position;

    /// <summary>Elapsed fraction of the lifetime, from 0 to 1.</summary>
    public float Age;

    /// <summary>Distance per second.</summary>
    public Vector3 Velocity;

    /// <summary>Age gained per second.</summary>
    public float Aging;
    public float Size;

    /// <summary>Rotation in radians. <see cref="Spin"/> is in radians per second.</summary>
    public float Turn;
    public float Spin;
}
