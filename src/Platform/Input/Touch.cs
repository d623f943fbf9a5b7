namespace Platform;

/// <summary>One finger in this frame.</summary>
public readonly record struct Touch(long Finger, TouchPhase Phase, Vector2 Position)
{
    /// <summary>Whether it came and went within the frame: its end is told in the next one.</summary>
    internal bool HasLeft { get; init; }
}
