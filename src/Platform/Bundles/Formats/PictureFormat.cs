/*
 * Decodes a picture into a texture and applies the optional filter and wrap settings. Decode does
 * this work before it returns, so the draft's callback only hands over the finished texture. Read
 * signals bad data with null, which Decode turns into an exception.
 */
using SkiaSharp;

namespace Platform;

/// <summary>PNG and JPEG pictures; "sky.png.json" beside "sky.png" may hold { "filter", "wrap" }.</summary>
internal static class PictureFormat
{
    public static AssetDraft Decode(AssetSource source)
    {
        var texture = Read(source.Bytes);
        if (texture == null)
            throw new InvalidDataException("this is no sound picture");

        // Without settings, the texture keeps the filter and wrap that Read left, not the defaults
        // of Settings.
        if (source.Settings is { } json)
        {
            var settings = new ValueReader(static (_, _) => null).Read<Settings>(json);
            (texture.Filter, texture.Wrap) = (settings.filter, settings.wrap);
        }

        return new AssetDraft(_ => texture);
    }

    /// <summary>None for damaged bytes. Any thread.</summary>
    public static unsafe Texture2D? Read(byte[] bytes)
    {
        using var codec = SKCodec.Create(new SKMemoryStream(bytes));
        if (codec == null)
            return null;

        var (width, height) = (codec.Info.Width, codec.Info.Height);
        var rows = new Color32[width * height];
        fixed (Color32* first = rows)
        {
            var info = new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
            // Anything but full success, such as a truncated file, gives null rather than a partly
            // filled picture.
            if (codec.GetPixels(info, (nint)first) != SKCodecResult.Success)
                return null;
        }

        // Files begin with the top row, textures with the bottom one.
        var texture = new Texture2D(width, height);
        // With height 4, row 0 goes to row 3 and row 3 to row 0.
        for (var y = 0; y < height; y++)
            rows.AsSpan(y * width, width).CopyTo(texture.Pixels[((height - 1 - y) * width)..]);
        return texture;
    }

    private sealed class Settings
    {
        public TextureFilter filter = TextureFilter.Bilinear;
        public TextureWrap wrap = TextureWrap.Clamp;
    }
}
