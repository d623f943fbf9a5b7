using SkiaSharp;

namespace ContentBuilder;

/// <summary>Packs the images of an atlas in rows, tallest first.</summary>
internal static class AtlasPacker
{
    /// <summary>Pixels around each image, so its neighbors don't bleed into it when it is scaled.</summary>
    public const int Margin = 2;

    /// <summary>Returns the upper left corner of each image.</summary>
    public static SKPointI[] Pack(IReadOnlyList<AtlasImage> images, out int width, out int height)
    {
        var area = images.Sum(static image => (long)(image.Size.Width + 2 * Margin) * (image.Size.Height + 2 * Margin));
        var widest = images.Max(static image => image.Size.Width) + 2 * Margin;
        width = (int)BitOperations.RoundUpToPowerOf2((uint)Math.Max(widest, Math.Sqrt(area)));

        var positions = new SKPointI[images.Count];
        var (x, y, rowHeight) = (0, 0, 0);
        foreach (var index in Enumerable.Range(0, images.Count).OrderByDescending(index => images[index].Size.Height))
        {
            var size = images[index].Size;
            if (x + size.Width + 2 * Margin > width)
                (x, y, rowHeight) = (0, y + rowHeight, 0);
            positions[index] = new SKPointI(x + Margin, y + Margin);
            x += size.Width + 2 * Margin;
            rowHeight = Math.Max(rowHeight, size.Height + 2 * Margin);
        }

        height = y + rowHeight;
        return positions;
    }
}
