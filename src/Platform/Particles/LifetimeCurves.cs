namespace Platform;

/// <summary>Size and color over a lifetime, stored as lookup tables.</summary>
internal sealed class LifetimeCurves
{
    private const int Steps = 64;

    private readonly float[] _sizes = new float[Steps + 1];
    private readonly Vector4[] _colors = new Vector4[Steps + 1];

    public LifetimeCurves() => Set(null, []);

    /// <param name="sizes">Size over the lifetime, both from 0 to 1. Null is a constant 1.</param>
    /// <param name="colors">Evenly spaced colors. Empty is white.</param>
    public void Set(Curve? sizes, ReadOnlySpan<Color> colors)
    {
        for (var i = 0; i <= Steps; i++)
        {
            var fraction = i / (float)Steps;
            _sizes[i] = sizes?.Evaluate(fraction) ?? 1;
            _colors[i] = ColorAt(colors, fraction).ToVector4();
        }
    }

    /// <param name="fraction">Elapsed fraction of the lifetime, from 0 to 1.</param>
    public float SizeAt(float fraction) => _sizes[(int)(fraction * Steps)];

    public ref readonly Vector4 ColorAt(float fraction) => ref _colors[(int)(fraction * Steps)];

    private static Color ColorAt(ReadOnlySpan<Color> colors, float fraction)
    {
        if (colors.Length < 2)
            return colors.Length == 0 ? Color.White : colors[0];

        var position = fraction * (colors.Length - 1);
        var first = Math.Min((int)position, colors.Length - 2);
        return Color.Lerp(colors[first], colors[first + 1], position - first);
    }
}
