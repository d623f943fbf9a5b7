/// <summary>What a mirrored image is put together from.</summary>
public enum MirrorDir
{
    /// <summary>A left half.</summary>
    Horizontal,

    /// <summary>A lower half.</summary>
    Vertical,

    /// <summary>The lower left quarter.</summary>
    Quarter,
}
