using SkiaSharp;

namespace Artwork;

/// <summary>A hero's likeness: a figure before a glowing sky, whose headgear tells who it is.</summary>
internal sealed class Hero : Drawing
{
    private static readonly SKColor s_ink = new(0x14, 0x12, 0x12);

    public enum Gears
    {
        Helmet,
        Hood,
        Crown,
        Plume,
    }

    public Gears Gear { get; set; }

    public SKColor Back { get; set; } = new(0x5A, 0x78, 0x7C);

    public SKColor Cloth { get; set; } = new(0x8C, 0x3A, 0x2C);

    public SKColor Metal { get; set; } = new(0x9A, 0xA2, 0xA6);

    protected override void Draw(SKCanvas canvas)
    {
        canvas.Scale(Width / 128f, Height / 128f);
        using var paint = new SKPaint { IsAntialias = true, StrokeJoin = SKStrokeJoin.Round };
        using (var glow = SKShader.CreateRadialGradient(new SKPoint(78, 40), 100,
                   [new SKColor(0xF4, 0xD8, 0xA0), Back, Tint.Mix(Back, SKColors.Black, 0.6f)], [0, 0.45f, 1], SKShaderTileMode.Clamp))
        {
            paint.Shader = glow;
            canvas.DrawRect(0, 0, 128, 128, paint);
            paint.Shader = null;
        }

        // Cloak, breastplate, neck.
        Fill(canvas, paint, "M8 128 C10 96 30 84 50 80 H78 C98 84 118 96 120 128 Z", Cloth);
        Fill(canvas, paint, "M38 128 L42 92 C54 98 74 98 86 92 L90 128 Z", Metal);
        Fill(canvas, paint, "M26 96 C30 82 44 80 52 84 C50 96 40 104 26 104 Z", Tint.Mix(Metal, SKColors.Black, 0.15f));
        Fill(canvas, paint, "M102 96 C98 82 84 80 76 84 C78 96 88 104 102 104 Z", Tint.Mix(Metal, SKColors.Black, 0.15f));
        DrawHead(canvas, paint);
    }

    private void DrawHead(SKCanvas canvas, SKPaint paint)
    {
        var skin = new SKColor(0xD8, 0xA8, 0x7C);
        switch (Gear)
        {
            case Gears.Hood:
                Fill(canvas, paint, "M64 16 C90 20 98 48 92 88 C80 98 48 98 36 88 C30 48 40 20 64 16 Z", Tint.Mix(Cloth, SKColors.Black, 0.2f));
                Fill(canvas, paint, "M64 34 C78 36 82 52 78 70 C74 82 54 82 50 70 C46 52 50 36 64 34 Z", new SKColor(0x24, 0x18, 0x16));
                Fill(canvas, paint, "M52 62 C58 58 70 58 76 62 C74 80 54 80 52 62 Z", skin);
                break;
            case Gears.Crown:
                Fill(canvas, paint, "M38 46 C36 26 92 26 90 46 L96 86 C88 92 84 88 82 80 H46 C44 88 40 92 32 86 Z", new SKColor(0x4A, 0x2E, 0x20));
                Fill(canvas, paint, "M46 46 C52 38 76 38 82 46 C84 66 76 84 64 88 C52 84 44 66 46 46 Z", skin);
                DrawFace(canvas, paint);
                Fill(canvas, paint, "M40 40 L38 16 L50 28 L64 10 L78 28 L90 16 L88 40 C76 34 52 34 40 40 Z", new SKColor(0xE0, 0xB4, 0x58));
                break;
            default:
                if (Gear == Gears.Plume)
                    Fill(canvas, paint, "M60 26 C56 4 84 -2 108 14 C100 14 96 18 100 26 C90 22 78 22 68 28 Z", Cloth);
                Fill(canvas, paint, "M64 20 C86 20 92 38 92 56 V78 L76 92 H52 L36 78 V56 C36 38 42 20 64 20 Z", Metal);
                Fill(canvas, paint, "M42 54 H60 V58 L58 88 H54 L54 64 L42 62 Z M86 54 H68 V58 L70 88 H74 L74 64 L86 62 Z", new SKColor(0x18, 0x16, 0x18));
                Fill(canvas, paint, "M61 20 H67 V52 H61 Z", new SKColor(0xC8, 0xA0, 0x54));
                break;
        }
    }

    private static void DrawFace(SKCanvas canvas, SKPaint paint)
    {
        paint.Color = s_ink;
        paint.Style = SKPaintStyle.Stroke;
        paint.StrokeWidth = 2;
        using var lines = SKPath.ParseSvgPathData("M51 56 Q56 53 60 56 M68 56 Q72 53 77 56 M64 58 L62 68 H66 M57 76 Q64 79 71 76");
        canvas.DrawPath(lines, paint);
        paint.Style = SKPaintStyle.Fill;
        canvas.DrawCircle(56, 58.5f, 2, paint);
        canvas.DrawCircle(72, 58.5f, 2, paint);
    }

    /// <summary>Fills a shape that the light from the right shades, and inks its edge.</summary>
    private static void Fill(SKCanvas canvas, SKPaint paint, string data, SKColor color)
    {
        using var path = SKPath.ParseSvgPathData(data);
        var box = path.Bounds;
        using var shade = SKShader.CreateLinearGradient(new SKPoint(box.Right, box.Top), new SKPoint(box.Left, box.Bottom),
            [Tint.Mix(color, SKColors.White, 0.3f), color, Tint.Mix(color, SKColors.Black, 0.5f)], SKShaderTileMode.Clamp);
        paint.Style = SKPaintStyle.Fill;
        paint.Color = SKColors.White;
        paint.Shader = shade;
        canvas.DrawPath(path, paint);
        paint.Shader = null;
        paint.Style = SKPaintStyle.Stroke;
        paint.StrokeWidth = 2.4f;
        paint.Color = s_ink;
        canvas.DrawPath(path, paint);
    }
}
