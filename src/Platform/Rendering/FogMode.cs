namespace Platform;

/// <summary>How fog thickens with the distance; scripts pass the numbers.</summary>
public enum FogMode
{
    Off,
    Linear,
    Exponential,
    ExponentialSquared,
}
