using System.Text.Json;
using System.Text.Json.Nodes;
using SkiaSharp;

namespace ContentBuilder;

/// <summary>A picture for an atlas.</summary>
/// <param name="Border">What a sliced image keeps: left, bottom, right, top.</param>
internal sealed record Picture(string Name, SKBitmap Bitmap, float[] Border)
{
    /// <summary>Reads a drawing, a link to one, or a picture file, whose border may stand beside it: "ok.png.json" for "ok.png".</summary>
    public static Picture Read(string path)
    {
        var name = Path.GetFileNameWithoutExtension(path);
        if (Path.GetExtension(path) == SourceFile.Link)
            return Read(SourceFile.TargetOf(path)) with { Name = name };

        if (Path.GetExtension(path) == Drawing.Extension)
        {
            var drawing = Drawing.Read(path);
            return new Picture(name, drawing.ToBitmap(), drawing.Border);
        }

        var bitmap = SKBitmap.Decode(path) ?? throw new BuildException(path, "this is no sound picture");
        return new Picture(name, bitmap, ReadBorder(path + ".json"));
    }

    /// <summary>Copies the picture, and its edges into the margin around it.</summary>
    public void CopyTo(SKBitmap atlas, SKPointI place)
    {
        for (var y = -AtlasPlan.Margin; y < Bitmap.Height + AtlasPlan.Margin; y++)
        {
            for (var x = -AtlasPlan.Margin; x < Bitmap.Width + AtlasPlan.Margin; x++)
            {
                var color = Bitmap.GetPixel(Math.Clamp(x, 0, Bitmap.Width - 1), Math.Clamp(y, 0, Bitmap.Height - 1));
                atlas.SetPixel(place.X + x, place.Y + y, color);
            }
        }
    }

    private static float[] ReadBorder(string path)
    {
        if (!File.Exists(path))
            return new float[4];

        try
        {
            if (JsonNode.Parse(File.ReadAllBytes(path))?["border"].Deserialize<float[]>() is { Length: 4 } border)
                return border;
        }
        catch (Exception error) when (error is JsonException or InvalidOperationException)
        {
        }

        throw new BuildException(path, "the border is missing: { \"border\": [left, bottom, right, top] }");
    }
}
