namespace Platform;

/// <summary>Yielded by a coroutine to wait for seconds of game time, or of real time if not scaled.</summary>
public sealed class WaitSeconds(float seconds, bool scaled = true)
{
    public float Seconds { get; } = seconds;

    public bool Scaled { get; } = scaled;
}
