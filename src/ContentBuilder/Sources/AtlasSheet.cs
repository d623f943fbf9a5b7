using SkiaSharp;

namespace ContentBuilder;

/// <summary>A texture with several images, and the upper left corner of each.</summary>
internal sealed record AtlasSheet(byte[] Png, SKSizeI Size, IReadOnlyList<(AtlasImage Image, SKPointI Position)> Images)
{
    /// <summary>The game doesn't load larger textures.</summary>
    private const long MaxPixels = 8192 * 8192;

    /// <param name="files">Images, and the JSON files that belong to them.</param>
    public static AtlasSheet Create(IEnumerable<string> files)
    {
        var sources = files.Where(static file => Path.GetExtension(file) != ".json").ToArray();
        SourceFile.CheckUniqueNames(sources.Select(static file => (Path.GetFileNameWithoutExtension(file), file)));
        var images = Array.ConvertAll(sources, AtlasImage.Read);
        var positions = AtlasPacker.Pack(images, out var width, out var height);
        if ((long)width * height > MaxPixels)
        {
            throw new BuildException(Path.GetDirectoryName(sources[0])!,
                $"its images need a texture of {width} x {height} pixels, but the maximum is 8192 x 8192");
        }

        using var bitmap = new SKBitmap(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Unpremul));
        using var canvas = new SKCanvas(bitmap);
        for (var i = 0; i < images.Length; i++)
            images[i].DrawOn(canvas, positions[i]);
        return new AtlasSheet(bitmap.Encode(SKEncodedImageFormat.Png, 100).ToArray(), bitmap.Info.Size, [.. images.Zip(positions)]);
    }
}
