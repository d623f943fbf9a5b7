using System.Text.Json.Serialization;
using SkiaSharp;

namespace Artwork;

/// <summary>
/// A picture that code draws. A ".draw" file names the drawing and sets its properties, such as
/// { "drawing": "Button", "width": 120 }.
/// </summary>
internal abstract class Drawing
{
    public const string Extension = ".draw";

    /// <summary>The file that names it, for who has made a mistake there.</summary>
    private string _file = "";

    public int Width { get; set; } = 64;

    public int Height { get; set; } = 64;

    /// <summary>What is kept of a larger picture: left, top, width and height in pixels; none keeps all.</summary>
    public int[]? Part { get; set; }

    /// <summary>The pixels of what is kept.</summary>
    [JsonIgnore]
    public SKSizeI Size => Part is { } part ? new SKSizeI(part[2], part[3]) : new SKSizeI(Width, Height);

    /// <summary>What a sliced image keeps: left, bottom, right, top.</summary>
    [JsonIgnore]
    public virtual float[] Border => new float[4];

    /// <summary>Whether the picture fills its rectangle: large ones are then stored as JPEG.</summary>
    protected virtual bool IsOpaque => false;

    public static Drawing Read(string path)
    {
        var drawing = ArtFile.Read<Drawing>(path, "drawing");
        drawing._file = path;
        return drawing;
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
            throw new BuildException(_file, error.Message);
        }

        return bitmap;
    }

    /// <summary>The files for a bundle: the picture, and before it a sprite that shows it whole.</summary>
    public IEnumerable<(string Name, byte[] Content)> ToFiles(string name)
    {
        using var bitmap = ToBitmap();
        var picture = name + (IsOpaque ? ".jpg" : ".png");
        yield return (name + ".sprite", SpriteText.Write(picture, new SKRectI(0, 0, bitmap.Width, bitmap.Height), Border));
        yield return (picture, IsOpaque
            ? bitmap.Encode(SKEncodedImageFormat.Jpeg, 92).ToArray()
            : bitmap.Encode(SKEncodedImageFormat.Png, 100).ToArray());
    }

    protected abstract void Draw(SKCanvas canvas);
}
