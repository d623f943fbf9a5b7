namespace Platform;

/// <summary>The texture with a font's glyphs, filled row by row. Its lower left corner is solid white, for underlines.</summary>
internal sealed class GlyphAtlas
{
    public const int MinSize = 512;
    public const int MaxSize = 4096;

    /// <summary>Size in texels of the white corner, and of the empty area beside it.</summary>
    private const int WhiteCornerSize = 4;

    /// <summary>Empty texels between glyphs, so neighbors don't bleed into downscaled text.</summary>
    private const int GlyphGap = 1;

    private readonly List<Row> _rows = [];

    /// <summary>First free row of texels. Starts at a distance from the white corner, which would bleed into downscaled text.</summary>
    private int _nextRowBottom = WhiteCornerSize * 2;

    public GlyphAtlas(int size)
    {
        Texture = new AlphaTexture(size, size) { Name = "Glyphs" };
        for (var y = 0; y < WhiteCornerSize; y++)
            Texture.Texels.Slice(y * size, WhiteCornerSize).Fill(255);
    }

    public AlphaTexture Texture { get; }

    public int Size => Texture.Width;

    /// <summary>Number of free texels above the last row.</summary>
    public int FreeTexelCount => Size * (Size - _nextRowBottom);

    /// <summary>Texture coordinates of an empty texel.</summary>
    public Vector4 EmptyUv
    {
        get
        {
            var u = (WhiteCornerSize * 2 + 0.5f) / Size;
            var v = 0.5f / Size;
            return new Vector4(u, v, u, v);
        }
    }

    /// <summary>Copies a rasterized glyph into the texture. Returns false if the texture is full.</summary>
    public bool TryAdd(GlyphImage image, out Vector4 uv)
    {
        uv = default;
        if (!TryReserve(image.Width + GlyphGap, image.Height + GlyphGap, out var x, out var y))
            return false;

        // The image starts with its top row, the texture with its bottom row.
        for (var row = 0; row < image.Height; row++)
            image.Pixels.AsSpan((image.Height - 1 - row) * image.Width, image.Width).CopyTo(Texture.Texels[((y + row) * Size + x)..]);

        uv = new Vector4(x, y, x + image.Width, y + image.Height) / Size;
        Texture.Apply(y, image.Height);
        return true;
    }

    private bool TryReserve(int width, int height, out int x, out int y)
    {
        for (var i = 0; i < _rows.Count; i++)
        {
            var row = _rows[i];
            if (height > row.Height || height * 4 < row.Height * 3 || row.UsedWidth + width > Size)
                continue;

            (x, y) = (row.UsedWidth, row.Bottom);
            _rows[i] = row with { UsedWidth = row.UsedWidth + width };
            return true;
        }

        // Rows are slightly higher than their first glyph, so others fit, too.
        var rowHeight = Math.Min((height + 3) / 4 * 4, Size - _nextRowBottom);
        (x, y) = (0, _nextRowBottom);
        if (rowHeight < height || width > Size)
            return false;

        _rows.Add(new Row(_nextRowBottom, rowHeight, width));
        _nextRowBottom += rowHeight;
        return true;
    }

    private readonly record struct Row(int Bottom, int Height, int UsedWidth);
}
