namespace Platform;

/// <summary>One finger in this frame.</summary>
public readonly record struct Touch(long Finger, TouchPhase Phase, Vector2 Position)
{
    /// <summary>Where it went in the frame that it began in; that frame keeps the place of the touch.</summary>
    internal Vector2 Next { get; init; } = Position;

    /// <summary>Whether it came and went within the frame: its end is told in the next one.</summary>
    internal bool HasLeft { get; init; }
}
