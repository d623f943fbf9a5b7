using System.Text.Json.Serialization;
using SkiaSharp;

namespace Artwork;

/// <summary>
/// An image that is drawn by code. A ".draw" file names the class and sets its properties, such as { "drawing": "Button", "width": 120 }.
/// </summary>
internal abstract class Drawing
{
    public const string Extension = ".draw";

    // Chroma subsampling would mix the colors at the borders between the textures of an atlas.
    private static readonly SKJpegEncoderOptions s_jpegOptions = new(
        88, SKJpegEncoderDownsample.Downsample444, SKJpegEncoderAlphaOption.Ignore);

    /// <summary>The ".draw" file, for error messages.</summary>
    private string _path = "";

    public int Width { get; set; } = 64;

    public int Height { get; set; } = 64;

    /// <summary>The rectangle to crop from the image: left, top, width and height in pixels. Null keeps the whole image.</summary>
    public int[]? Part { get; set; }

    /// <summary>The size in pixels after cropping.</summary>
    [JsonIgnore]
    public SKSizeI Size => Part is { } part ? new SKSizeI(part[2], part[3]) : new SKSizeI(Width, Height);

    /// <summary>The widths of the edges that aren't stretched if the image is sliced: left, bottom, right, top.</summary>
    [JsonIgnore]
    public virtual float[] Border => new float[4];

    /// <summary>Whether the image has no transparent pixels. It is then stored as JPEG.</summary>
    protected virtual bool IsOpaque => false;

    public static Drawing Read(string path)
    {
        var drawing = ArtFile.Read<Drawing>(path, "drawing");
        drawing._path = path;
        return drawing.Part is null or { Length: 4 }
            ? drawing
            : throw new BuildException(path, "part: this is not four numbers: left, top, width and height");
    }

    public SKBitmap ToBitmap()
    {
        var bitmap = new SKBitmap(new SKImageInfo(Size.Width, Size.Height, SKColorType.Rgba8888, SKAlphaType.Premul));
        using var canvas = new SKCanvas(bitmap);
        canvas.Clear(SKColors.Transparent);
        if (Part is { } part)
            canvas.Translate(-part[0], -part[1]);
        try
        {
            Draw(canvas);
        }
        catch (Exception error) when (error is FormatException or ArgumentException)
        {
            throw new BuildException(_path, error.Message);
        }

        return bitmap;
    }

    /// <summary>The files for a bundle: a sprite that shows the whole image, and the image itself.</summary>
    public IEnumerable<(string Name, byte[] Content)> ToFiles(string name)
    {
        using var bitmap = ToBitmap();
        using var pixels = bitmap.PeekPixels()!;
        var imageName = name + (IsOpaque ? ".jpg" : ".png");
        yield return (name + ".sprite", SpriteWriter.Write(imageName, new SKRectI(0, 0, bitmap.Width, bitmap.Height), Border));
        yield return (imageName,
            IsOpaque ? pixels.Encode(s_jpegOptions)!.ToArray() : bitmap.Encode(SKEncodedImageFormat.Png, 100).ToArray());
    }

    protected abstract void Draw(SKCanvas canvas);
}
