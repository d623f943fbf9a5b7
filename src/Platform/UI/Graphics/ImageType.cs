namespace Platform;

/// <summary>How an image fills its rectangle.</summary>
public enum ImageType
{
    /// <summary>Stretches the sprite.</summary>
    Simple,

    /// <summary>Stretches the sprite, but not its borders.</summary>
    Sliced,

    /// <summary>Repeats the sprite.</summary>
    Tiled,

    /// <summary>Shows a part of the sprite, such as for a progress bar.</summary>
    Filled,
}
