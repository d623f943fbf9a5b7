namespace Platform;

/// <summary>The game's random numbers; the same seed gives the same numbers.</summary>
public sealed class GameRandom(int seed)
{
    private Random _random = new(seed);

    /// <summary>A number from 0 to 1, both included.</summary>
    public float Value => _random.Next((1 << 24) + 1) / (float)(1 << 24);

    public void Seed(int value) => _random = new Random(value);

    /// <summary>A number between the bounds, both included.</summary>
    public float Range(float min, float max) => min + (max - min) * Value;

    /// <summary>A whole number from min up to, without, max; equal bounds give that bound.</summary>
    public int Range(int min, int max) => min < max ? _random.Next(min, max) : min;
}
