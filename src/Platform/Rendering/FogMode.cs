namespace Platform;

/// <summary>How fog thickens with distance. Scripts pass the numeric values.</summary>
public enum FogMode
{
    Off,
    Linear,
    Exponential,
    ExponentialSquared,
}
