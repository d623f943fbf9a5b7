/// <summary>The part of the image that a <see cref="UIImageMirror"/> draws and then mirrors.</summary>
public enum MirrorDir
{
    /// <summary>The left half.</summary>
    Horizontal,

    /// <summary>The lower half.</summary>
    Vertical,

    /// <summary>The lower left quarter.</summary>
    Quarter,
}
