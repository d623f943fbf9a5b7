namespace Artwork;

/// <summary>
/// The heights of the land as seen from the camera, sampled along rays that lead away from it, in steps that grow with the distance.
/// </summary>
internal sealed class ViewHeightField
{
    /// <summary>At a distance of 1, the view is 1 / <see cref="FocalLength"/> wide.</summary>
    public const float FocalLength = 0.55f;

    private const float NearestDistance = 0.9f;
    private const float StepGrowthFactor = 1.003f;
    private const int SamplesPerRay = 1400;

    private readonly int _rayCount;
    private readonly float[] _heights;
    private readonly float[] _forestDensities;

    public ViewHeightField(RiverValley land, int rayCount)
    {
        _rayCount = rayCount;
        _heights = new float[(rayCount + 1) * SamplesPerRay];
        _forestDensities = new float[_heights.Length];
        Parallel.For(0, rayCount + 1, ray =>
        {
            for (var step = 0; step < SamplesPerRay; step++)
            {
                var z = GetDistance(step);
                var x = GetImageX(ray) * z / FocalLength;
                _forestDensities[ray * SamplesPerRay + step] = land.GetForestDensity(x, z);
                _heights[ray * SamplesPerRay + step] = land.GetHeight(x, z, _forestDensities[ray * SamplesPerRay + step]);
            }
        });
    }

    /// <summary>The number of steps along each ray. The last sample only serves for interpolation.</summary>
    public static int StepCount => SamplesPerRay - 1;

    public static float GetDistance(float step) => NearestDistance * MathF.Pow(StepGrowthFactor, step);

    public float GetHeight(float ray, float step) => Interpolate(_heights, ray, step);

    public float GetForestDensity(float ray, float step) => Interpolate(_forestDensities, ray, step);

    public Vector3 GetNormal(float ray, float step)
    {
        var (column, row) = (Math.Min((int)ray, _rayCount - 1), Math.Min((int)step, SamplesPerRay - 2));
        var index = column * SamplesPerRay + row;
        var z = GetDistance(step);
        var across = (_heights[index + SamplesPerRay] - _heights[index]) * _rayCount * FocalLength / z;
        var away = (_heights[index + 1] - _heights[index]) / (z * (StepGrowthFactor - 1));
        return Vector3.Normalize(new Vector3(-across, 1, -away));
    }

    /// <summary>The horizontal position of a ray in the image, from -0.5 to 0.5.</summary>
    private float GetImageX(int ray) => (float)ray / _rayCount - 0.5f;

    private float Interpolate(float[] values, float ray, float step)
    {
        var (column, row) = (Math.Min((int)ray, _rayCount - 1), Math.Min((int)step, SamplesPerRay - 2));
        var (u, v) = (ray - column, step - row);
        var index = column * SamplesPerRay + row;
        return float.Lerp(
            float.Lerp(values[index], values[index + 1], v),
            float.Lerp(values[index + SamplesPerRay], values[index + SamplesPerRay + 1], v), u);
    }
}
