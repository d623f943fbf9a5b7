namespace Platform;

/// <summary>One finger in this frame.</summary>
public readonly record struct Touch(long Finger, TouchPhase Phase, Vector2 Position);
