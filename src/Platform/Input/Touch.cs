namespace Platform;

/// <summary>State of one finger in this frame.</summary>
public readonly record struct Touch(long FingerId, TouchPhase Phase, Vector2 Position);
