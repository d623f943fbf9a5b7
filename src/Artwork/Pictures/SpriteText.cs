using System.Text.Json;
using SkiaSharp;

namespace Artwork;

/// <summary>Writes the files that define sprites.</summary>
internal static class SpriteText
{
    /// <param name="area">The sprite's rectangle in the image, from the lower left corner.</param>
    /// <param name="border">The parts of a sliced image that keep their size: left, bottom, right, top.</param>
    public static byte[] Write(string picture, SKRectI area, float[] border) => JsonSerializer.SerializeToUtf8Bytes(new
    {
        texture = picture,
        rect = new[] { area.Left, area.Top, area.Width, area.Height },
        border,
    });
}
