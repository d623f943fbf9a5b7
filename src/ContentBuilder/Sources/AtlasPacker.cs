using SkiaSharp;

namespace ContentBuilder;

/// <summary>Packs the images of an atlas in rows, tallest first.</summary>
internal static class AtlasPacker
{
    /// <summary>Pixels around each image, so its neighbors don't bleed into it when it is scaled.</summary>
    public const int Margin = 2;

    /// <summary>Returns the upper left corner of each image.</summary>
    public static SKPointI[] Pack(IReadOnlyList<Picture> pictures, out int width, out int height)
    {
        var area = pictures.Sum(static picture => (long)(picture.Size.Width + 2 * Margin) * (picture.Size.Height + 2 * Margin));
        var widest = pictures.Max(static picture => picture.Size.Width) + 2 * Margin;
        width = (int)BitOperations.RoundUpToPowerOf2((uint)Math.Max(widest, Math.Sqrt(area)));

        var corners = new SKPointI[pictures.Count];
        var (x, y, row) = (0, 0, 0);
        foreach (var index in Enumerable.Range(0, pictures.Count).OrderByDescending(index => pictures[index].Size.Height))
        {
            var size = pictures[index].Size;
            if (x + size.Width + 2 * Margin > width)
                (x, y, row) = (0, y + row, 0);
            corners[index] = new SKPointI(x + Margin, y + Margin);
            x += size.Width + 2 * Margin;
            row = Math.Max(row, size.Height + 2 * Margin);
        }

        height = y + row;
        return corners;
    }
}
