using System.Text.Json;
using System.Text.Json.Nodes;
using SkiaSharp;

namespace ContentBuilder;

/// <param name="Border">The parts of a sliced image that keep their size: left, bottom, right, top.</param>
/// <param name="Load">Creates the pixels. This is slow.</param>
internal sealed record AtlasImage(string Name, SKSizeI Size, float[] Border, Func<SKBitmap> Load)
{
    /// <summary>
    /// Reads a drawing, a link or an image file. The border of an image is in a separate file, such as "ok.png.json" for "ok.png".
    /// </summary>
    public static AtlasImage Read(string path)
    {
        var name = Path.GetFileNameWithoutExtension(path);
        if (Path.GetExtension(path) == SourceFile.LinkExtension)
            return Read(SourceFile.ReadLinkTarget(path)) with { Name = name };

        if (Path.GetExtension(path) == Drawing.Extension)
        {
            var drawing = Drawing.Read(path);
            return new AtlasImage(name, drawing.Size, drawing.Border, drawing.ToBitmap);
        }

        using var file = SKCodec.Create(path) ?? throw Invalid();
        return new AtlasImage(name, file.Info.Size, ReadBorder(path + ".json"), () => SKBitmap.Decode(path) ?? throw Invalid());

        BuildException Invalid() => new(path, "this is not a valid image");
    }

    /// <summary>Draws the image, and extends its edges into the margin.</summary>
    public void DrawOn(SKCanvas atlas, SKPointI position)
    {
        using var bitmap = Load();
        using var shader = bitmap.ToShader(SKShaderTileMode.Clamp, SKShaderTileMode.Clamp,
            SKMatrix.CreateTranslation(position.X, position.Y));
        using var paint = new SKPaint { Shader = shader, BlendMode = SKBlendMode.Src };
        atlas.DrawRect(SKRect.Inflate(SKRectI.Create(position, Size), AtlasPacker.Margin, AtlasPacker.Margin), paint);
    }

    private static float[] ReadBorder(string path)
    {
        if (!File.Exists(path))
            return new float[4];

        try
        {
            var settings = ContentJson.Deserialize<JsonObject>(File.ReadAllBytes(path), JsonSerializerOptions.Default);
            if (settings["border"].Deserialize<float[]>() is { Length: 4 } border)
                return border;
        }
        catch (Exception error) when (error is JsonException or InvalidOperationException)
        {
        }

        throw new BuildException(path, "the border is missing: { \"border\": [left, bottom, right, top] }");
    }
}
