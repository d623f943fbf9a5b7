using SkiaSharp;

namespace Artwork;

/// <summary>A round emoticon for chats.</summary>
internal sealed class Face : Drawing
{
    private static readonly SKColor s_inkColor = new(0x2A, 0x1C, 0x12);

    public Expression Mood { get; set; }

    /// <summary>Whether the eyes are closed, as in the second frame of the animation.</summary>
    public bool Blink { get; set; }

    protected override void Draw(SKCanvas canvas)
    {
        canvas.Scale(Width / 64f, Height / 64f);
        using var paint = new SKPaint { IsAntialias = true, StrokeCap = SKStrokeCap.Round };
        using (var skin = SKShader.CreateRadialGradient(new SKPoint(25, 20), 44,
                   [new SKColor(0xFF, 0xEB, 0xB4), new SKColor(0xF0, 0xC0, 0x6A), new SKColor(0xC0, 0x80, 0x36)], SKShaderTileMode.Clamp))
        {
            paint.Shader = skin;
            canvas.DrawCircle(32, 32, 28, paint);
            paint.Shader = null;
        }

        paint.Style = SKPaintStyle.Stroke;
        paint.StrokeWidth = 2.6f;
        paint.Color = s_inkColor;
        canvas.DrawCircle(32, 32, 28, paint);
        DrawEye(canvas, paint, 22, Blink);
        DrawEye(canvas, paint, 42, Blink || Mood == Expression.Wink);
        DrawBrows(canvas, paint);
        DrawMouth(canvas, paint);
    }

    private void DrawEye(SKCanvas canvas, SKPaint paint, float x, bool isClosed)
    {
        if (isClosed || Mood == Expression.Laugh)
        {
            Stroke(canvas, paint, $"M{x - 5} 27 Q{x} {(Mood == Expression.Laugh ? 20 : 30)} {x + 5} 27");
            return;
        }

        paint.Style = SKPaintStyle.Fill;
        canvas.DrawOval(x, 26, 3.2f, Mood == Expression.Wonder ? 5 : 4.2f, paint);
        paint.Color = SKColors.White;
        canvas.DrawCircle(x - 1, 24.4f, 1.2f, paint);
        paint.Color = s_inkColor;
    }

    private void DrawBrows(SKCanvas canvas, SKPaint paint)
    {
        if (Mood == Expression.Angry)
            Stroke(canvas, paint, "M15 16 L27 21 M49 16 L37 21");
        else if (Mood == Expression.Sad)
            Stroke(canvas, paint, "M16 20 L26 16 M48 20 L38 16");
        else if (Mood == Expression.Wonder)
            Stroke(canvas, paint, "M17 16 Q22 12 27 15 M47 16 Q42 12 37 15");
    }

    private void DrawMouth(SKCanvas canvas, SKPaint paint)
    {
        switch (Mood)
        {
            case Expression.Laugh:
                paint.Style = SKPaintStyle.Fill;
                paint.Color = new SKColor(0x6E, 0x22, 0x1C);
                using (var mouth = SKPath.ParseSvgPathData("M16 36 H48 C46 54 18 54 16 36 Z"))
                    canvas.DrawPath(mouth, paint);
                paint.Color = s_inkColor;
                Stroke(canvas, paint, "M16 36 H48 C46 54 18 54 16 36 Z");
                break;
            case Expression.Sad:
                Stroke(canvas, paint, "M20 48 Q32 36 44 48");
                break;
            case Expression.Angry:
                Stroke(canvas, paint, "M21 46 Q32 40 43 46");
                break;
            case Expression.Wonder:
                paint.Style = SKPaintStyle.Fill;
                canvas.DrawOval(32, 45, 5, 6.5f, paint);
                break;
            default:
                Stroke(canvas, paint, "M17 38 Q32 54 47 38");
                break;
        }
    }

    private static void Stroke(SKCanvas canvas, SKPaint paint, string svgPath)
    {
        using var line = SKPath.ParseSvgPathData(svgPath);
        paint.Style = SKPaintStyle.Stroke;
        canvas.DrawPath(line, paint);
    }

    public enum Expression
    {
        Smile,
        Laugh,
        Sad,
        Angry,
        Wonder,
        Wink,
    }
}
