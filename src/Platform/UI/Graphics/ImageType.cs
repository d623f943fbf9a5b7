namespace Platform;

/// <summary>How an image fills its rectangle.</summary>
public enum ImageType
{
    /// <summary>The sprite is stretched.</summary>
    Simple,

    /// <summary>The sprite's borders keep their width.</summary>
    Sliced,

    /// <summary>The sprite's middle is repeated.</summary>
    Tiled,

    /// <summary>A part of the sprite shows, such as for a bar.</summary>
    Filled,
}
