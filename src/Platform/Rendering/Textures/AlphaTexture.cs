namespace Platform;

/// <summary>One byte a texel, which shaders read as the alpha of white. Rows go from the bottom up.</summary>
public sealed class AlphaTexture : Texture
{
    private readonly byte[] _texels;

    public AlphaTexture(int width, int height)
    {
        (Width, Height) = (width, height);
        _texels = new byte[width * height];
        MarkChanged(0, height);
    }

    /// <summary>All texels, the lower left one first. Show changes with <see cref="Apply"/>.</summary>
    public Span<byte> Texels => _texels;

    /// <summary>Shows the changes of some rows.</summary>
    public void Apply(int firstRow, int rowCount) => MarkChanged(firstRow, rowCount);
}
