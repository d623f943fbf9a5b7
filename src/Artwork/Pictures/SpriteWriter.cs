using System.Text.Json;
using SkiaSharp;

namespace Artwork;

/// <summary>Writes the files that define sprites.</summary>
internal static class SpriteWriter
{
    /// <param name="area">The sprite's rectangle in the image, from the lower left corner.</param>
    /// <param name="border">The widths of the edges that aren't stretched if the image is sliced: left, bottom, right, top.</param>
    public static byte[] Write(string imageName, SKRectI area, float[] border) => JsonSerializer.SerializeToUtf8Bytes(new
    {
        texture = imageName,
        rect = new[] { area.Left, area.Top, area.Width, area.Height },
        border,
    });
}
