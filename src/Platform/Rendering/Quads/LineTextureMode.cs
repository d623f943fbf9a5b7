namespace Platform;

/// <summary>How a line's texture is mapped along it.</summary>
public enum LineTextureMode
{
    /// <summary>Once, from end to end.</summary>
    Stretch,

    /// <summary>Repeated. Each repetition is as long as the line is wide. Needs <see cref="TextureWrap.Repeat"/>.</summary>
    Tile,

    /// <summary>Once per segment. Needs <see cref="TextureWrap.Repeat"/>.</summary>
    RepeatPerSegment,
}
