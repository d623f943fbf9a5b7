namespace Platform;

/// <summary>State of one finger in this frame.</summary>
public readonly record struct Touch(long FingerId, TouchPhase Phase, Vector2 Position)
{
    /// <summary>Position to report in the next frame. In its first frame, a touch stays where the finger landed.</summary>
    internal Vector2 NextPosition { get; init; } = Position;

    /// <summary>Whether the finger was lifted in the first frame of the touch. The next frame reports that.</summary>
    internal bool EndsNextFrame { get; init; }
}
