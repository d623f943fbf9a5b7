namespace Platform;

/// <summary>The room that a figure takes up, for code that asks; no ray hits it.</summary>
public sealed class Capsule : Component
{
    /// <summary>In the object's own space, as all lengths here.</summary>
    [Saved]
    public Vector3 Center { get; set; }

    [Saved]
    public float Radius { get; set; } = 0.5f;

    /// <summary>With both round ends.</summary>
    [Saved]
    public float Height { get; set; } = 2;

    /// <summary>The highest step that the figure takes.</summary>
    [Saved]
    public float StepOffset { get; set; } = 0.3f;

    /// <summary>The steepest slope that the figure climbs, in degrees.</summary>
    [Saved]
    public float SlopeLimit { get; set; } = 45;
}
