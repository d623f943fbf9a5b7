using SkiaSharp;

namespace Artwork;

/// <summary>A metal icon. Its outline is SVG path data in a box of 64 by 64.</summary>
internal sealed class Icon : Drawing
{
    private const float ViewBoxSize = 64;

    /// <summary>The outline. If it contains smaller outlines, these are holes.</summary>
    public string Path { get; set; } = "";

    /// <summary>0 fills the outline. Otherwise it is drawn as a line with this width.</summary>
    public float LineWidth { get; set; }

    public SKColor Color { get; set; } = new(0xE3, 0xC8, 0x8A);

    /// <summary>The strength of the light from above, from 0 to 1.</summary>
    public float Shine { get; set; } = 0.45f;

    /// <summary>The color of the holes. Null leaves them transparent.</summary>
    public SKColor? HoleColor { get; set; }

    /// <summary>The color of a round plate behind the icon. Null for none.</summary>
    public SKColor? PlateColor { get; set; }

    protected override void Draw(SKCanvas canvas)
    {
        canvas.Scale(Width / ViewBoxSize, Height / ViewBoxSize);
        if (PlateColor is { } plate)
        {
            DrawPlate(canvas, plate);
            canvas.Scale(0.64f, 0.64f, ViewBoxSize / 2, ViewBoxSize / 2);
        }

        using var shape = SKPath.ParseSvgPathData(Path) ?? throw new FormatException($"\"{Path}\" is not valid SVG path data");
        shape.FillType = SKPathFillType.EvenOdd;
        using var paint = new SKPaint
        {
            IsAntialias = true, Style = SKPaintStyle.Stroke, StrokeWidth = LineWidth,
            StrokeJoin = SKStrokeJoin.Round, StrokeCap = SKStrokeCap.Round,
        };
        using var outline = LineWidth > 0 ? paint.GetFillPath(shape) : new SKPath(shape);
        DrawShadow(canvas, outline, paint);
        if (HoleColor is { } hole)
            FillHoles(canvas, hole);
        using var metal = SKShader.CreateLinearGradient(new SKPoint(0, 8), new SKPoint(0, 56),
            [ColorMath.Mix(Color, SKColors.White, Shine), Color, ColorMath.Mix(Color, SKColors.Black, 0.35f)], SKShaderTileMode.Clamp);
        paint.Style = SKPaintStyle.Fill;
        paint.Shader = metal;
        canvas.DrawPath(outline, paint);
    }

    private static void DrawShadow(SKCanvas canvas, SKPath outline, SKPaint paint)
    {
        paint.Style = SKPaintStyle.StrokeAndFill;
        paint.StrokeWidth = 3;
        paint.Color = new SKColor(0x0C, 0x10, 0x14, 220);
        canvas.Save();
        canvas.Translate(0, 0.8f);
        canvas.DrawPath(outline, paint);
        canvas.Restore();
    }

    private void FillHoles(SKCanvas canvas, SKColor color)
    {
        using var paint = new SKPaint { IsAntialias = true, Color = color };
        foreach (var subpath in Path.Split('M', StringSplitOptions.RemoveEmptyEntries))
        {
            using var filled = SKPath.ParseSvgPathData("M" + subpath);
            canvas.DrawPath(filled, paint);
        }
    }

    private static void DrawPlate(SKCanvas canvas, SKColor color)
    {
        using var paint = new SKPaint { IsAntialias = true };
        using var dome = SKShader.CreateRadialGradient(new SKPoint(28, 22), 38,
            [ColorMath.Mix(color, SKColors.White, 0.18f), color, ColorMath.Mix(color, SKColors.Black, 0.5f)], SKShaderTileMode.Clamp);
        paint.Color = new SKColor(0, 0, 0, 130);
        canvas.DrawCircle(32, 33, 30.5f, paint);
        paint.Color = SKColors.White;
        paint.Shader = dome;
        canvas.DrawCircle(32, 32, 29, paint);

        using var rim = SKShader.CreateLinearGradient(new SKPoint(0, 3), new SKPoint(0, 61),
            [new SKColor(0xF0, 0xDC, 0xA8), new SKColor(0xB0, 0x8D, 0x4E), new SKColor(0x6A, 0x50, 0x28)], SKShaderTileMode.Clamp);
        paint.Shader = rim;
        paint.Style = SKPaintStyle.Stroke;
        paint.StrokeWidth = 2.4f;
        canvas.DrawCircle(32, 32, 28.6f, paint);
    }
}
