using System.Text.Json;
using SkiaSharp;

namespace Artwork;

/// <summary>Writes the files that make a part of a picture a sprite.</summary>
internal static class SpriteText
{
    /// <param name="area">Counted from the picture's lower left corner.</param>
    /// <param name="border">What a sliced image keeps: left, bottom, right, top.</param>
    public static byte[] Write(string picture, SKRectI area, float[] border) => JsonSerializer.SerializeToUtf8Bytes(new
    {
        texture = picture,
        rect = new[] { area.Left, area.Top, area.Width, area.Height },
        border,
    });
}
