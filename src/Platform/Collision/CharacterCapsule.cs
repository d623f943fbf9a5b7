namespace Platform;

/// <summary>Stores the size of a character for scripts. Raycasts don't hit it.</summary>
public sealed class CharacterCapsule : Component
{
    /// <summary>In local space, like all lengths of the capsule.</summary>
    [Saved]
    public Vector3 Center { get; set; }

    [Saved]
    public float Radius { get; set; } = 0.5f;

    /// <summary>Including both round ends.</summary>
    [Saved]
    public float Height { get; set; } = 2;

    /// <summary>Maximum height of a step that the character can climb.</summary>
    [Saved]
    public float StepOffset { get; set; } = 0.3f;

    /// <summary>Maximum slope that the character can climb, in degrees.</summary>
    [Saved]
    public float SlopeLimit { get; set; } = 45;
}
