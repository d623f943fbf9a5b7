namespace Platform;

/// <summary>Size and color over a lifetime, stored as lookup tables.</summary>
internal sealed class LifetimeCurves
{
    private const int StepCount = 64;

    private readonly float[] _sizeTable = new float[StepCount + 1];
    private readonly Vector4[] _colorTable = new Vector4[StepCount + 1];

    public LifetimeCurves() => SetCurves(null, []);

    /// <param name="sizeCurve">Size over the lifetime, both from 0 to 1. Null is a constant 1.</param>
    /// <param name="colors">Evenly spaced colors. Empty is white.</param>
    public void SetCurves(Curve? sizeCurve, ReadOnlySpan<Color> colors)
    {
        for (var i = 0; i <= StepCount; i++)
        {
            var fraction = i / (float)StepCount;
            _sizeTable[i] = sizeCurve?.Evaluate(fraction) ?? 1;
            _colorTable[i] = EvaluateColor(colors, fraction).ToVector4();
        }
    }

    /// <param name="fraction">Elapsed fraction of the lifetime, from 0 to 1.</param>
    public float EvaluateSize(float fraction) => _sizeTable[(int)(fraction * StepCount)];

    public ref readonly Vector4 EvaluateColor(float fraction) => ref _colorTable[(int)(fraction * StepCount)];

    private static Color EvaluateColor(ReadOnlySpan<Color> colors, float fraction)
    {
        if (colors.Length < 2)
            return colors.Length == 0 ? Color.White : colors[0];

        var position = fraction * (colors.Length - 1);
        var first = Math.Min((int)position, colors.Length - 2);
        return Color.Lerp(colors[first], colors[first + 1], position - first);
    }
}
