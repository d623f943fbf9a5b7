namespace Platform;

/// <summary>One finger in this frame.</summary>
public readonly record struct Touch(long Finger, TouchPhase Phase, Vector2 Position)
{
    /// <summary>Where it has gone to since it came: the frame in which it comes keeps the place that was touched.</summary>
    internal Vector2 Next { get; init; } = Position;

    /// <summary>Whether it came and went within the frame: its end is told in the next one.</summary>
    internal bool HasLeft { get; init; }
}
