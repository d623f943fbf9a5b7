namespace Platform;

/// <summary>Yielded by a coroutine to wait for some seconds of game time, or of real time.</summary>
public sealed class WaitForSeconds(float seconds, bool useGameTime = true)
{
    public float Seconds { get; } = seconds;

    public bool UsesGameTime { get; } = useGameTime;
}
