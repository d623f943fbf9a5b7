namespace Platform;

/// <summary>Lets a frame task wait for seconds of game time, or of real time when that is not scaled.</summary>
public sealed class WaitSeconds(float seconds, bool scaled = true)
{
    public float Seconds { get; } = seconds;

    public bool Scaled { get; } = scaled;
}
