namespace Platform;

/// <summary>Yielded by a coroutine to wait for some seconds of game time if scaled, or else of real time.</summary>
public sealed class WaitSeconds(float seconds, bool scaled = true)
{
    public float Seconds { get; } = seconds;

    public bool Scaled { get; } = scaled;
}
