using SkiaSharp;

namespace Artwork;

/// <summary>An image with a depth for each pixel, so ink lines can follow the outlines of objects.</summary>
internal sealed class InkPainting(int width, int height)
{
    private readonly Vector3[] _colors = new Vector3[width * height];
    private readonly float[] _depths = new float[width * height];

    public int Width => width;

    public int Height => height;

    public (Vector3 Color, float Depth) GetPixel(int x, int y) => (_colors[y * width + x], _depths[y * width + x]);

    public void SetPixel(int x, int y, Vector3 color, float depth)
    {
        _colors[y * width + x] = color;
        _depths[y * width + x] = depth;
    }

    /// <summary>Draws a line where a near object ends in front of a distant one. Lines are strongest close to the camera.</summary>
    public void DrawOutlines(Vector3 inkColor) => Parallel.For(2, height - 2, y =>
    {
        for (var x = 2; x < width - 2; x++)
        {
            var index = y * width + x;
            var depth = _depths[index];
            var behind = Math.Max(Math.Max(_depths[index - 2], _depths[index + 2]), _depths[index - 2 * width]);
            var edge = Interpolation.SmoothStep(0.05f, 0.5f, behind / depth - 1) * Interpolation.SmoothStep(50, 4, depth);
            _colors[index] = Vector3.Lerp(_colors[index], inkColor, 0.75f * edge);
        }
    });

    public SKBitmap ToBitmap() => new(width, height) { Pixels = Array.ConvertAll(_colors, static color => ColorMath.ToColor(color)) };

    /// <summary>Gives smooth colors the look of brush strokes. This is a Kuwahara filter.</summary>
    /// <param name="strokeRadius">In pixels.</param>
    public void ApplyBrushStrokes(int strokeRadius)
    {
        var smooth = _colors.ToArray();
        Parallel.For(0, height, y =>
        {
            for (var x = 0; x < width; x++)
                _colors[y * width + x] = GetStrokeColor(smooth, strokeRadius, x, y);
        });
    }

    /// <summary>Returns the mean color of the most uniform of the four squares around a pixel, which keeps edges sharp.</summary>
    private Vector3 GetStrokeColor(Vector3[] colors, int strokeRadius, int x, int y)
    {
        float count = (strokeRadius + 1) * (strokeRadius + 1);
        var (mean, minVariance) = (Vector3.Zero, float.MaxValue);
        for (var quadrant = 0; quadrant < 4; quadrant++)
        {
            var (left, top) = (x - quadrant % 2 * strokeRadius, y - quadrant / 2 * strokeRadius);
            var (sum, squares) = (Vector3.Zero, 0f);
            for (var i = 0; i <= strokeRadius; i++)
            {
                for (var j = 0; j <= strokeRadius; j++)
                {
                    var color = colors[Math.Clamp(top + j, 0, height - 1) * width + Math.Clamp(left + i, 0, width - 1)];
                    sum += color;
                    squares += color.LengthSquared();
                }
            }

            var variance = squares / count - (sum / count).LengthSquared();
            if (variance < minVariance)
                (mean, minVariance) = (sum / count, variance);
        }

        return mean;
    }
}
