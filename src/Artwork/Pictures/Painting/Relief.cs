namespace Artwork;

/// <summary>
/// The heights of the land as seen from the camera: along lines that lead away from it, in steps that grow with the distance.
/// </summary>
internal sealed class Relief
{
    /// <summary>The focal length: at a distance of 1, the view is 1 / Lens wide.</summary>
    public const float FocalLength = 0.55f;

    private const float NearestDistance = 0.9f;
    private const float Growth = 1.003f;
    private const int Steps = 1400;

    private readonly int _lines;
    private readonly float[] _heights;
    private readonly float[] _forests;

    public Relief(Terrain land, int lines)
    {
        _lines = lines;
        _heights = new float[(lines + 1) * Steps];
        _forests = new float[_heights.Length];
        Parallel.For(0, lines + 1, line =>
        {
            for (var step = 0; step < Steps; step++)
            {
                var z = GetDistance(step);
                var x = GetSide(line) * z / FocalLength;
                _forests[line * Steps + step] = land.GetForestDensity(x, z);
                _heights[line * Steps + step] = land.GetHeight(x, z, _forests[line * Steps + step]);
            }
        });
    }

    public static int StepCount => Steps - 1;

    public static float GetDistance(float step) => NearestDistance * MathF.Pow(Growth, step);

    public float HeightAt(float line, float step) => Interpolate(_heights, line, step);

    public float ForestAt(float line, float step) => Interpolate(_forests, line, step);

    /// <summary>The surface normal.</summary>
    public Vector3 NormalAt(float line, float step)
    {
        var (column, row) = (Math.Min((int)line, _lines - 1), Math.Min((int)step, Steps - 2));
        var index = column * Steps + row;
        var z = GetDistance(step);
        var across = (_heights[index + Steps] - _heights[index]) * _lines * FocalLength / z;
        var away = (_heights[index + 1] - _heights[index]) / (z * (Growth - 1));
        return Vector3.Normalize(new Vector3(-across, 1, -away));
    }

    /// <summary>The horizontal position of a line in the image, from -0.5 to 0.5.</summary>
    private float GetSide(int line) => (float)line / _lines - 0.5f;

    private float Interpolate(float[] values, float line, float step)
    {
        var (column, row) = (Math.Min((int)line, _lines - 1), Math.Min((int)step, Steps - 2));
        var (u, v) = (line - column, step - row);
        var index = column * Steps + row;
        return float.Lerp(
            float.Lerp(values[index], values[index + 1], v),
            float.Lerp(values[index + Steps], values[index + Steps + 1], v), u);
    }
}
