namespace Artwork;

/// <summary>A walled town on a low hill, as a height field to add to the land.</summary>
internal sealed class Castle(Vector2 position, float angle)
{
    /// <summary>The height of the flat ground below the castle.</summary>
    public const float GroundHeight = 0.16f;

    private const float WallDistance = 0.26f;

    // The position within the walls, the radius, and the height of the walls up to the roof.
    private static readonly (Vector2 Position, float Radius, float Height)[] s_towers =
    [
        (new(-WallDistance, -WallDistance), 0.045f, 0.16f), (new(WallDistance, -WallDistance), 0.045f, 0.16f),
        (new(-WallDistance, WallDistance), 0.045f, 0.16f), (new(WallDistance, WallDistance), 0.045f, 0.16f),
        (new(-0.05f, -WallDistance), 0.034f, 0.15f), (new(0.05f, -WallDistance), 0.034f, 0.15f),
        (new(0.03f, 0.06f), 0.075f, 0.33f), (new(-0.06f, 0.1f), 0.045f, 0.25f), (new(0.12f, 0.12f), 0.04f, 0.21f),
    ];

    private readonly float _sine = MathF.Sin(angle);
    private readonly float _cosine = MathF.Cos(angle);

    /// <summary>1 on the castle's hill, falling to 0 around it.</summary>
    public float GetHillStrength(float x, float z) => Interpolation.SmoothStep(0.95f, 0.3f, (new Vector2(x, z) - position).Length());

    /// <summary>The height above the hill, and the height at which the roof starts.</summary>
    public (float Height, float Roof) GetHeights(float x, float z)
    {
        var offset = new Vector2(x, z) - position;
        if (MathF.Abs(offset.X) + MathF.Abs(offset.Y) > 0.9f)
            return default;

        var point = new Vector2(offset.X * _cosine - offset.Y * _sine, offset.X * _sine + offset.Y * _cosine);
        var best = WallAt(point);
        foreach (var (center, radius, height) in s_towers)
        {
            var distance = (point - center).Length();
            var tip = height + (radius - distance) * 2.1f;
            if (distance < radius && tip > best.Height)
                best = (tip, height);
        }

        return best;
    }

    private static (float Height, float Roof) WallAt(Vector2 point)
    {
        var distance = Math.Max(MathF.Abs(point.X), MathF.Abs(point.Y));
        if (MathF.Abs(distance - WallDistance) < 0.014f)
            return (0.095f, 1);
        if (distance > WallDistance)
            return default;

        // Rows of houses with lanes between them.
        var (x, y) = (point.X / 0.075f, point.Y / 0.06f);
        var (u, v) = (MathF.Abs(x - MathF.Round(x)), MathF.Abs(y - MathF.Round(y)));
        return u < 0.36f && v < 0.33f ? (0.04f + (0.33f - v) * 0.1f, 0.04f) : default;
    }
}
