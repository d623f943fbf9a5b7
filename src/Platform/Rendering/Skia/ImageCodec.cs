/*
 * Converts between PNG or JPEG data and Color32 pixels through Skia. Skia's first row is the top
 * one, so both directions pass through FlipVertically: Decode flips its own buffer in place, while
 * Encode flips a copy of the caller's pixels. On success, Decode hands the LoadedTexels to the
 * caller, who then has to dispose them.
 */
using SkiaSharp;

namespace Platform;

/// <summary>Reads and writes image files. In memory, the bottom row comes first, and colors aren't premultiplied by alpha.</summary>
internal static class ImageCodec
{
    /// <summary>Larger images can't be shown, and a corrupt file may claim any size.</summary>
    private const long MaxPixels = 1 << 26;

    /// <summary>Returns null if the data is not a valid PNG or JPEG.</summary>
    public static (int Width, int Height, LoadedTexels Texels)? Decode(ReadOnlySpan<byte> file)
    {
        using var data = SKData.CreateCopy(file);
        using var codec = SKCodec.Create(data);
        // The header is checked before any pixel memory is allocated. The product is a long
        // because 65536 x 65536 would wrap to 0 as an int and pass. 8192 x 8192 is exactly the
        // limit and is accepted, and the int product below can't overflow.
        if (codec == null || codec.EncodedFormat is not (SKEncodedImageFormat.Png or SKEncodedImageFormat.Jpeg)
            || (long)codec.Info.Width * codec.Info.Height > MaxPixels)
        {
            return null;
        }

        var info = new SKImageInfo(codec.Info.Width, codec.Info.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        var texels = new LoadedTexels(info.Width * info.Height);
        unsafe
        {
            fixed (Color32* start = texels.Span)
            {
                // Anything but full success counts as failure, including a file that ends too
                // early. The texels are disposed here because no caller will receive them.
                if (codec.GetPixels(info, (nint)start) != SKCodecResult.Success)
                {
                    texels.Dispose();
                    return null;
                }
            }
        }

        FlipVertically(texels.Span, info.Width);
        return (info.Width, info.Height, texels);
    }

    public static byte[] EncodePng(int width, int height, ReadOnlySpan<Color32> pixels, bool hasAlpha) =>
        Encode(width, height, pixels, hasAlpha, SKEncodedImageFormat.Png, 100);

    /// <summary>
    /// JPEG stores no alpha, so the pixels are declared opaque. A quality outside 1 to 100 is
    /// clamped rather than refused.
    /// </summary>
    public static byte[] EncodeJpeg(int width, int height, ReadOnlySpan<Color32> pixels, int quality) =>
        Encode(width, height, pixels, hasAlpha: false, SKEncodedImageFormat.Jpeg, Math.Clamp(quality, 1, 100));

    private static unsafe byte[] Encode(
        int width, int height, ReadOnlySpan<Color32> pixels, bool hasAlpha, SKEncodedImageFormat format, int quality)
    {
        // Surplus pixels are cut off, and too few make the slice throw.
        var flipped = pixels[..(width * height)].ToArray();
        FlipVertically(flipped, width);
        var info = new SKImageInfo(width, height, SKColorType.Rgba8888, hasAlpha ? SKAlphaType.Unpremul : SKAlphaType.Opaque);
        fixed (Color32* start = flipped)
        {
            using var pixmap = new SKPixmap(info, (nint)start);
            using var encoded = pixmap.Encode(format, quality);
            // Skia reports failure by returning null, which becomes an exception here. The bytes
            // are copied out because the encoded data is disposed on return.
            return encoded?.ToArray()
                ?? throw new InvalidOperationException($"An image of {width} x {height} can't be written as {format}.");
        }
    }

    private static void FlipVertically(Span<Color32> pixels, int width)
    {
        var row = new Color32[width];
        // Swaps rows from the outside in. With 3 rows of 4 pixels, it swaps the rows at 0 and 8,
        // then stops at 4 and 4, so the middle row stays.
        for (int low = 0, high = pixels.Length - width; low < high; low += width, high -= width)
        {
            pixels.Slice(low, width).CopyTo(row);
            pixels.Slice(high, width).CopyTo(pixels[low..]);
            row.CopyTo(pixels[high..]);
        }
    }
}
