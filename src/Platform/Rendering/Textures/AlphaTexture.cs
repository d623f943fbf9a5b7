namespace Platform;

/// <summary>
/// A texture with only an alpha channel of one byte per texel. Shaders read the color as white. The bottom row comes first.
/// </summary>
public sealed class AlphaTexture : Texture
{
    private readonly byte[] _texels;

    public AlphaTexture(int width, int height)
    {
        (Width, Height) = (width, height);
        _texels = new byte[width * height];
        MarkChanged(0, height);
    }

    /// <summary>All texels, starting at the lower left. Call <see cref="Apply"/> after changing them.</summary>
    public Span<byte> Texels => _texels;

    /// <summary>Uploads changed rows before the texture is next drawn.</summary>
    public void Apply(int firstRow, int rowCount) => MarkChanged(firstRow, rowCount);
}
