namespace Platform;

/// <summary>Random number generator. The same seed produces the same sequence.</summary>
public sealed class GameRandom(int seed)
{
    private Random _random = new(seed);

    /// <summary>A random number from 0 to 1, both inclusive.</summary>
    public float Value => _random.Next((1 << 24) + 1) / (float)(1 << 24);

    public void Seed(int value) => _random = new Random(value);

    /// <summary>Returns a random number from min to max, both inclusive.</summary>
    public float Range(float min, float max) => min + (max - min) * Value;

    /// <summary>Returns a random integer from min (inclusive) to max (exclusive), or min if the range is empty.</summary>
    public int Range(int min, int max) => min < max ? _random.Next(min, max) : min;
}
