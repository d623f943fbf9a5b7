using Artwork.Maps;

namespace Artwork;

/// <summary>The height field of an eroded mountain: ridges that join, with valleys between them that lead outwards.</summary>
/// <remarks>The mesh is coarse. The light on the fine grid is stored in a texture.</remarks>
internal sealed class MountainHeightField
{
    /// <summary>Points per side of the fine grid.</summary>
    public const int Size = 256;

    /// <summary>Points per side of the grid that is eroded.</summary>
    private const int ErosionGridSize = 96;

    /// <summary>How much slopes follow the rock layers, from 0 to 1.</summary>
    private const float LedgeStrength = 0.1f;

    /// <summary>The height around the mountain. It is below the ground so that the flat edge of the mesh isn't visible.</summary>
    private const float FootHeight = -0.5f;

    /// <summary>The direction to the map's sun, which is on the left.</summary>
    private static readonly Vector3 s_sunDirection = Vector3.Normalize(new Vector3(-0.62f, 1, -0.24f));

    private readonly float[] _heights;
    private readonly float _spacing;
    private readonly MountainShape _shape;
    private readonly Noise _noise;

    public MountainHeightField(MountainShape shape)
    {
        (_shape, _noise, _spacing) = (shape, new Noise(shape.Seed), shape.Length / Size);
        const int size = ErosionGridSize * ErodedLand.GridSpacing;
        var land = new ErodedLand(
            size, shape.Seed, position => GetOutlineDepth(position / size) <= 0,
            position => 0.1f + shape.CenterUplift * GetOutlineDepth(position / size) * GetOutlineDepth(position / size));
        var highest = land.Heights.Max();
        _heights = new float[Size * Size];
        for (var i = 0; i < _heights.Length; i++)
        {
            var position = new Vector2(i % Size + 0.5f, i / Size + 0.5f) / Size;
            _heights[i] = CalculateHeight(position, land.GetHeight(position * size) / highest);
        }
    }

    /// <summary>The height at a position relative to the center, in world units.</summary>
    public float GetHeight(Vector2 position)
    {
        var at = position / _spacing + new Vector2(Size / 2 - 0.5f);
        var (x, y) = ((int)MathF.Floor(at.X), (int)MathF.Floor(at.Y));
        if (x < 0 || y < 0 || x >= Size - 1 || y >= Size - 1)
            return FootHeight;

        var (u, v, i) = (at.X - x, at.Y - y, y * Size + x);
        return float.Lerp(float.Lerp(_heights[i], _heights[i + 1], u), float.Lerp(_heights[i + Size], _heights[i + Size + 1], u), v);
    }

    /// <summary>The surface normal. At the foot of the mountain it points up, like that of the surrounding land.</summary>
    public Vector3 GetNormal(Vector2 position)
    {
        // Wide enough to smooth out small gullies.
        const float distance = 0.55f;
        var (east, north) = (new Vector2(distance, 0), new Vector2(0, distance));
        var steep = Interpolation.SmoothStep(0, 1.6f, GetHeight(position)) / (2 * distance);
        return Vector3.Normalize(new Vector3(
            (GetHeight(position - east) - GetHeight(position + east)) * steep, 1,
            (GetHeight(position - north) - GetHeight(position + north)) * steep));
    }

    /// <summary>The light that reaches a position, from 0 to 1: half of it from the sun, half from the visible part of the sky.</summary>
    public float GetLight(Vector2 position)
    {
        const float step = 0.7f;
        var height = GetHeight(position);
        var sun = 1f;
        for (var distance = step; distance < 14; distance += step)
            sun = Math.Min(sun,
                1 - Interpolation.SmoothStep(-0.1f, 0.9f,
                    GetHeight(position + new Vector2(s_sunDirection.X, s_sunDirection.Z) * distance)
                        - height - s_sunDirection.Y * distance));

        var sky = 0f;
        const int directions = 8;
        for (var i = 0; i < directions; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / directions);
            var steepest = 0f;
            for (var distance = 0.5f; distance < 7; distance *= 1.7f)
                steepest = Math.Max(steepest, (GetHeight(position + new Vector2(cos, sin) * distance) - height) / distance);
            sky += 1 - steepest / MathF.Sqrt(1 + steepest * steepest);
        }

        return float.Lerp(1, 0.5f * sun + 0.5f * sky / directions, Interpolation.SmoothStep(-0.1f, 1, height));
    }

    /// <summary>How far a position is inside the mountain's long, irregular outline: 0 at the edge, 1 in the center.</summary>
    /// <param name="position">With coordinates from 0 to 1.</param>
    private float GetOutlineDepth(Vector2 position) =>
        0.94f - ToRidgeSpace(position).Length() + 0.3f * _noise.SampleFractal(position.X * 5, position.Y * 5, 3);

    /// <summary>Converts a position to coordinates along the ridge and across it, from -1 to 1.</summary>
    private Vector2 ToRidgeSpace(Vector2 position)
    {
        var offset = position * 2 - Vector2.One;
        var (sin, cos) = MathF.SinCos(_shape.Angle);
        return new Vector2(offset.X * cos + offset.Y * sin, (offset.Y * cos - offset.X * sin) * _shape.Length / _shape.Width);
    }

    /// <param name="erodedHeight">The height of the eroded land, from 0 to 1.</param>
    private float CalculateHeight(Vector2 position, float erodedHeight)
    {
        var depth = GetOutlineDepth(position);
        if (depth <= 0)
            return FootHeight;
        return _shape.IsDune
            ? GetDuneHeight(position)
            : FootHeight + ApplyShape(position, erodedHeight) * Interpolation.SmoothStep(-0.1f, 0.5f, depth);
    }

    private float ApplyShape(Vector2 position, float height)
    {
        height = MathF.Pow(height, _shape.Sharpness) * _shape.Height;
        if (_shape.IsCoveredByGround)
            return height;

        // Adds broken rock, which gets rougher with the height.
        height += 0.1f * Math.Min(height, 8)
            * (_noise.SampleRidged(position.X * _shape.Length / 6, position.Y * _shape.Length / 6, 3) - 0.5f);
        if (_shape.TerraceHeight == 0)
            return height;

        // Adds ledges where a layer of rock is harder than the one above it.
        var step = height / _shape.TerraceHeight;
        var ledge = MathF.Floor(step) + Interpolation.SmoothStep(0.2f, 0.8f, step - MathF.Floor(step));
        return float.Lerp(height, ledge * _shape.TerraceHeight, LedgeStrength);
    }

    /// <summary>The height of a dune, with a long slope on the windward side, a winding crest, and a short steep slope behind it.</summary>
    private float GetDuneHeight(Vector2 position)
    {
        var spot = ToRidgeSpace(position);
        var across = spot.Y - 0.3f * _noise.SampleFractal(spot.X * 2.2f, 0, 2) - 0.35f * spot.X * spot.X + 0.15f;
        var profile = across < 0 ? Interpolation.SmoothStep(-1, 0, across) : Interpolation.SmoothStep(0.42f, 0, across);
        return _shape.Height * profile * Interpolation.SmoothStep(1, 0.3f, MathF.Abs(spot.X)) - 0.12f;
    }
}
