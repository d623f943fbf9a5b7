namespace Artwork;

/// <summary>A landscape with a river in a wide valley between mountains.</summary>
/// <remarks>Units are kilometers. y points up, and z away from the camera.</remarks>
internal sealed class RiverValley(uint seed)
{
    private readonly Noise _shapeNoise = new(seed * 7919 + 1);
    private readonly Noise _forestNoise = new(seed * 104729 + 2);

    public Castle Castle { get; } = new(new Vector2(-0.78f, 4.1f), 0.5f);

    /// <summary>The x coordinate of the river's center at a distance from the camera.</summary>
    public float GetRiverCenterX(float z) =>
        1.1f * MathF.Sin(z * 0.62f + 0.6f) * Interpolation.SmoothStep(0, 5, z) + 0.5f * MathF.Sin(z * 0.23f + 2) - 0.25f;

    /// <summary>The distance from the shore; negative in the river.</summary>
    public float GetDistanceToShore(float x, float z) =>
        MathF.Abs(x - GetRiverCenterX(z)) - 0.17f - 0.05f * _shapeNoise.Sample(x * 1.5f, z * 1.5f) - 0.006f * z;

    /// <param name="forestDensity">The result of <see cref="GetForestDensity"/> for the point.</param>
    public float GetHeight(float x, float z, float forestDensity)
    {
        var shore = GetDistanceToShore(x, z);
        if (shore < 0)
            return 0;

        var foot = Interpolation.SmoothStep(0.35f, 5.5f, shore + 0.5f * _shapeNoise.Sample(x * 0.5f, z * 0.5f));
        var mountain = _shapeNoise.SampleRidged(x * 0.17f + 3, z * 0.17f, 7);
        var hills = _shapeNoise.SampleFractal(x * 0.8f, z * 0.8f, 4) * 0.5f + 0.5f;
        var bank = Interpolation.SmoothStep(0, 0.06f, shore) * 0.012f + Math.Min(shore, 0.5f) * 0.12f * hills;
        var land = foot * (mountain * mountain * 5.2f + hills * 0.35f) + bank;
        var hill = Castle.GetHillStrength(x, z);
        if (hill > 0)
            land = float.Lerp(land, Castle.GroundHeight, hill) + Castle.GetHeights(x, z).Height;
        return land + GetTreeHeight(x, z, forestDensity) * 0.045f * Interpolation.SmoothStep(2.4f, 1.6f, land);
    }

    /// <summary>The density of trees, from 0 to 1.</summary>
    public float GetForestDensity(float x, float z) =>
        Interpolation.SmoothStep(-0.05f, 0.2f, _forestNoise.SampleFractal(x * 0.9f, z * 0.9f, 3))
        * Interpolation.SmoothStep(0.03f, 0.12f, GetDistanceToShore(x, z))
        * (1 - Castle.GetHillStrength(x, z));

    /// <summary>The height of the trees at a point: 1 at the tip of a tree, 0 between them.</summary>
    private float GetTreeHeight(float x, float z, float forestDensity)
    {
        if (forestDensity <= 0)
            return 0;

        const float spacing = 0.036f;
        var (column, row) = (MathF.Floor(x / spacing), MathF.Floor(z / spacing));
        var highest = 0f;
        for (var i = -1; i <= 1; i++)
        {
            for (var j = -1; j <= 1; j++)
            {
                var (cx, cz) = (column + i, row + j);
                var position = new Vector2(cx + 0.5f + 0.4f * _forestNoise.Sample(cx * 7.3f, cz * 3.1f),
                    cz + 0.5f + 0.4f * _forestNoise.Sample(cx * 2.9f, cz * 8.7f));
                var size = 0.7f + 0.3f * _forestNoise.Sample(cx * 5.7f, cz * 6.1f);
                if (size * forestDensity < 0.35f)
                    continue;
                highest = Math.Max(highest, size - (position - new Vector2(x, z) / spacing).Length() / 0.62f);
            }
        }

        return highest;
    }
}
