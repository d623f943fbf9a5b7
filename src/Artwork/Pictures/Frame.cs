using SkiaSharp;

namespace Artwork;

/// <summary>A panel, button or bar with rounded corners, a metal edge and a soft shadow. It can be sliced.</summary>
internal sealed class Frame : Drawing
{
    public SKColor Top { get; set; } = new(0x2E, 0x37, 0x3F);

    public SKColor Bottom { get; set; } = new(0x17, 0x1C, 0x21);

    public SKColor Edge { get; set; } = new(0xB9, 0x97, 0x56);

    /// <summary>0 draws no edge.</summary>
    public float EdgeWidth { get; set; } = 1.5f;

    public float Radius { get; set; } = 8;

    /// <summary>The width of the shadow in pixels.</summary>
    public float Shadow { get; set; } = 4;

    /// <summary>The strength of the highlight at the upper edge, from 0 to 1.</summary>
    public float Gloss { get; set; } = 0.16f;

    public override float[] Border
    {
        get
        {
            var side = MathF.Ceiling(Radius + Shadow + EdgeWidth + 1);
            return [side, side, side, side];
        }
    }

    protected override void Draw(SKCanvas canvas)
    {
        var box = SKRect.Create(Shadow, Shadow, Width - 2 * Shadow, Height - 2 * Shadow);
        using var paint = new SKPaint { IsAntialias = true };
        if (Shadow > 0)
        {
            using var blur = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, Shadow / 2.5f);
            paint.MaskFilter = blur;
            paint.Color = new SKColor(0, 0, 0, 150);
            canvas.DrawRoundRect(SKRect.Create(box.Left, box.Top + Shadow / 4, box.Width, box.Height), Radius, Radius, paint);
            paint.MaskFilter = null;
        }

        using var fill = SKShader.CreateLinearGradient(new SKPoint(0, box.Top), new SKPoint(0, box.Bottom), [Top, Bottom], SKShaderTileMode.Clamp);
        paint.Color = SKColors.White;
        paint.Shader = fill;
        canvas.DrawRoundRect(box, Radius, Radius, paint);

        DrawGloss(canvas, box);
        if (EdgeWidth > 0)
            DrawEdge(canvas, box);
    }

    private void DrawGloss(SKCanvas canvas, SKRect box)
    {
        using var light = SKShader.CreateLinearGradient(new SKPoint(0, box.Top), new SKPoint(0, box.MidY),
            [SKColors.White.WithAlpha((byte)(Gloss * 255)), SKColors.White.WithAlpha(0)], SKShaderTileMode.Clamp);
        using var paint = new SKPaint { IsAntialias = true, Shader = light };
        var inner = SKRect.Inflate(box, -EdgeWidth, -EdgeWidth);
        canvas.DrawRoundRect(inner, Radius - EdgeWidth, Radius - EdgeWidth, paint);
    }

    private void DrawEdge(SKCanvas canvas, SKRect box)
    {
        var half = EdgeWidth / 2;
        using var metal = SKShader.CreateLinearGradient(new SKPoint(0, box.Top), new SKPoint(0, box.Bottom),
            [ColorMath.Mix(Edge, SKColors.White, 0.25f), Edge, ColorMath.Mix(Edge, SKColors.Black, 0.35f)], SKShaderTileMode.Clamp);
        using var paint = new SKPaint { IsAntialias = true, Style = SKPaintStyle.Stroke, StrokeWidth = EdgeWidth, Shader = metal };
        canvas.DrawRoundRect(SKRect.Inflate(box, -half, -half), Radius - half, Radius - half, paint);
    }
}
