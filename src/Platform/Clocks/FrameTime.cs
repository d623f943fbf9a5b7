namespace Platform;

/// <summary>Times of one frame, in seconds.</summary>
/// <param name="Delta">Game time since the last frame.</param>
/// <param name="UnscaledDelta">Real time since the last frame.</param>
/// <param name="Time">Game time since startup.</param>
/// <param name="UnscaledTime">Real time since startup, constant during the frame.</param>
public readonly record struct FrameTime(float Delta, float UnscaledDelta, float Time, float UnscaledTime);
