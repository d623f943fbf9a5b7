using SkiaSharp;

namespace Artwork;

/// <summary>Colors with their depth, so that ink lines can follow the outlines of objects.</summary>
internal sealed partial class InkPicture(int width, int height)
{
    private readonly Vector3[] _colors = new Vector3[width * height];
    private readonly float[] _depths = new float[width * height];

    public int Width => width;

    public int Height => height;

    public (Vector3 Color, float Depth) At(int x, int y) => (_colors[y * width + x], _depths[y * width + x]);

    public void Set(int x, int y, Vector3 color, float depth)
    {
        _colors[y * width + x] = color;
        _depths[y * width + x] = depth;
    }

    /// <summary>Draws a line where a near object ends in front of a distant one. Lines are strongest close to the camera.</summary>
    public void Ink(Vector3 ink) => Parallel.For(2, height - 2, y =>
    {
        for (var x = 2; x < width - 2; x++)
        {
            var index = y * width + x;
            var depth = _depths[index];
            var behind = Math.Max(Math.Max(_depths[index - 2], _depths[index + 2]), _depths[index - 2 * width]);
            var edge = Tint.Step(0.05f, 0.5f, behind / depth - 1) * Tint.Step(50, 4, depth);
            _colors[index] = Vector3.Lerp(_colors[index], ink, 0.75f * edge);
        }
    });

    public SKBitmap ToBitmap() => new(width, height) { Pixels = Array.ConvertAll(_colors, static color => Tint.ToColor(color)) };
}
