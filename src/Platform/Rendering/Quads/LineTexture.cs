namespace Platform;

/// <summary>How a line's texture lies along it.</summary>
public enum LineTexture
{
    /// <summary>Once, from end to end.</summary>
    Stretch,

    /// <summary>Repeated, as long as the line is wide; for textures that repeat.</summary>
    Tile,

    /// <summary>Once between any two points.</summary>
    RepeatPerSegment,
}
