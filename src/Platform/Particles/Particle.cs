namespace Platform;

/// <summary>One particle, in the space of its system.</summary>
internal struct Particle
{
    public Vector3 Position;

    /// <summary>The part of its life that has passed, from 0 to 1.</summary>
    public float Age;

    /// <summary>A second.</summary>
    public Vector3 Velocity;

    /// <summary>What a second adds to the age.</summary>
    public float Aging;
    public float Size;

    /// <summary>In radians, as the spin a second.</summary>
    public float Turn;
    public float Spin;
}
