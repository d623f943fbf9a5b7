namespace Platform;

/// <summary>Times of one frame, in seconds.</summary>
/// <param name="DeltaTime">Game time since the last frame.</param>
/// <param name="UnscaledDeltaTime">Real time since the last frame.</param>
/// <param name="Time">Game time since startup.</param>
/// <param name="UnscaledTime">Real time since startup, constant during the frame.</param>
public readonly record struct FrameTime(float DeltaTime, float UnscaledDeltaTime, float Time, float UnscaledTime);
