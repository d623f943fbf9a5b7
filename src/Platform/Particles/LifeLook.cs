namespace Platform;

/// <summary>A size and a colour that change from a start to an end, as tables that are quick to read.</summary>
internal sealed class LifeLook
{
    private const int Steps = 64;

    private readonly float[] _sizes = new float[Steps + 1];
    private readonly Vector4[] _colors = new Vector4[Steps + 1];

    public LifeLook() => Set(null, []);

    /// <param name="sizes">From 0 to 1; none is 1 all along.</param>
    /// <param name="colors">Evenly spread; none is white.</param>
    public void Set(Curve? sizes, ReadOnlySpan<Color> colors)
    {
        for (var i = 0; i <= Steps; i++)
        {
            var part = i / (float)Steps;
            _sizes[i] = sizes?.Evaluate(part) ?? 1;
            _colors[i] = ColorAt(colors, part).ToVector4();
        }
    }

    /// <param name="part">From 0 to 1.</param>
    public float SizeAt(float part) => _sizes[(int)(part * Steps)];

    public ref readonly Vector4 ColorAt(float part) => ref _colors[(int)(part * Steps)];

    private static Color ColorAt(ReadOnlySpan<Color> colors, float part)
    {
        if (colors.Length < 2)
            return colors.Length == 0 ? Color.White : colors[0];

        var place = part * (colors.Length - 1);
        var first = Math.Min((int)place, colors.Length - 2);
        return Color.Lerp(colors[first], colors[first + 1], place - first);
    }
}
