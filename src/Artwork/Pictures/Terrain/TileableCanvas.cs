/*
 * Paints shapes and per-pixel colors into one square bitmap. The shape methods hand a callback to
 * DrawWrapped, which runs it around a moved origin for each copy that may touch the square. They
 * share one paint, so each callback sets the style and color it needs. Fill overwrites all pixels
 * and therefore has to come before the shapes. Random numbers come from one seeded sequence, so
 * changing the order of calls changes the picture.
 */
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Artwork;

/// <summary>A tileable square canvas: whatever crosses an edge continues at the opposite one.</summary>
internal sealed class TileableCanvas : IDisposable
{
    private readonly SKCanvas _canvas;
    private readonly SKPaint _paint = new() { IsAntialias = true, StrokeCap = SKStrokeCap.Round };
    private readonly Random _random;

    public TileableCanvas(int size, int seed)
    {
        Size = size;
        Bitmap = new SKBitmap(new SKImageInfo(size, size, SKColorType.Rgba8888, SKAlphaType.Premul));
        _canvas = new SKCanvas(Bitmap);
        _random = new Random(seed);
    }

    public int Size { get; }

    public SKBitmap Bitmap { get; }

    /// <summary>Sets the color of each pixel. Rows are processed in parallel.</summary>
    /// <param name="getColor">Returns the color at a position, with coordinates from 0 to 1.</param>
    public void Fill(Func<float, float, Vector3> getColor) => Parallel.For(0, Size, y =>
    {
        // A lambda cannot capture a span, so each row gets its own. The offset y * Size holds
        // because the rows follow each other without padding.
        var row = MemoryMarshal.Cast<byte, Color32>(Bitmap.GetPixelSpan()).Slice(y * Size, Size);
        for (var x = 0; x < Size; x++)
        {
            // Clamping comes before the cast, which cuts off fractions: 0.5 becomes 127.5 and then
            // 127.
            var tint = Vector3.Clamp(getColor((float)x / Size, (float)y / Size), Vector3.Zero, Vector3.One) * byte.MaxValue;
            row[x] = new Color32((byte)tint.X, (byte)tint.Y, (byte)tint.Z);
        }
    });

    public float Random(float from, float to) => from + (to - from) * _random.NextSingle();

    public Vector2 GetRandomPosition() => new(Random(0, Size), Random(0, Size));

    /// <summary>
    /// The larger radius is passed on because a rotated oval can reach that far in any direction.
    /// </summary>
    public void DrawOval(Vector2 position, float radiusX, float radiusY, float degrees, SKColor color) =>
        DrawWrapped(position, Math.Max(radiusX, radiusY), () =>
        {
            _canvas.RotateDegrees(degrees);
            _paint.Style = SKPaintStyle.Fill;
            _paint.Color = color;
            _canvas.DrawOval(0, 0, radiusX, radiusY, _paint);
        });

    /// <summary>Paints a curved line.</summary>
    public void DrawStroke(Vector2 position, Vector2 endOffset, float bend, float width, SKColor color)
    {
        using var builder = new SKPathBuilder();
        builder.MoveTo(0, 0);
        // The control point is the middle of the line, moved sideways by bend times its length.
        // For an end at (10, 0) and a bend of 0.2 it is (5, 2), and the curve itself passes
        // through (5, 1).
        builder.QuadTo(endOffset.X / 2 - endOffset.Y * bend, endOffset.Y / 2 + endOffset.X * bend, endOffset.X, endOffset.Y);
        using var path = builder.Detach();
        DrawWrapped(position, endOffset.Length() + width, () =>
        {
            _paint.Style = SKPaintStyle.Stroke;
            _paint.StrokeWidth = width;
            _paint.Color = color;
            _canvas.DrawPath(path, _paint);
        });
    }

    /// <summary>Paints a stone, with its shadow on the side away from the light.</summary>
    public void DrawStone(Vector2 position, float size, SKColor color)
    {
        var points = new SKPoint[7];
        for (var i = 0; i < points.Length; i++)
        {
            // Each corner strays by at most a quarter of a step, so the corners keep their order
            // around the stone. They are chosen before DrawWrapped runs, so all copies have the
            // same outline.
            var (sin, cos) = MathF.SinCos(MathF.Tau * (i + Random(-0.25f, 0.25f)) / points.Length);
            points[i] = new SKPoint(cos * size * Random(0.75f, 1.1f), sin * size * Random(0.6f, 0.85f));
        }

        using var path = PolygonPath.Create(points);
        DrawWrapped(position, size * 2, () =>
        {
            _paint.Style = SKPaintStyle.Fill;
            _canvas.Save();
            _canvas.Translate(size * 0.22f, size * 0.26f);
            _paint.Color = new SKColor(20, 24, 40, 80);
            _canvas.DrawPath(path, _paint);
            _canvas.Restore();
            _paint.Color = ColorMath.Mix(color, SKColors.Black, 0.16f);
            _canvas.DrawPath(path, _paint);
            // The smaller, lighter top is shifted against the shadow and leaves a dark rim.
            // DrawWrapped undoes this transformation.
            _canvas.Translate(-size * 0.1f, -size * 0.14f);
            _canvas.Scale(0.76f);
            _paint.Color = ColorMath.Mix(color, SKColors.White, 0.14f);
            _canvas.DrawPath(path, _paint);
        });
    }

    public void Dispose()
    {
        // The bitmap goes too, so callers must be done with it by now.
        _paint.Dispose();
        _canvas.Dispose();
        Bitmap.Dispose();
    }

    private void DrawWrapped(Vector2 position, float radius, Action draw)
    {
        for (var i = -1; i <= 1; i++)
        {
            for (var j = -1; j <= 1; j++)
            {
                var (x, y) = (position.X + i * Size, position.Y + j * Size);
                // Skips copies that cannot reach the square. With a size of 256, a shape at x =
                // 250 with radius 10 is painted at 250 and at -6, but not at 506.
                if (x < -radius || y < -radius || x > Size + radius || y > Size + radius)
                    continue;

                _canvas.Save();
                _canvas.Translate(x, y);
                draw();
                _canvas.Restore();
            }
        }
    }
}
