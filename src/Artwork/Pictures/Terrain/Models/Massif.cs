using Artwork.Maps;

namespace Artwork;

/// <summary>
/// The heights of a single mountain, which water has worn: ridges that join, and valleys between them that lead outwards. Its mesh is
/// coarse; what the light makes of the finer net goes into a picture.
/// </summary>
internal sealed class Massif
{
    /// <summary>Places a side of the fine net.</summary>
    public const int Size = 256;

    /// <summary>Places a side on which water runs.</summary>
    private const int Wet = 96;

    /// <summary>How far a slope follows its layers, from 0 to 1.</summary>
    private const float Ledges = 0.1f;

    /// <summary>The height beside it. What is hardly higher lies below the ground, so that no flat edge is seen.</summary>
    private const float Foot = -0.5f;

    /// <summary>Towards the map's sun, which stands on the left.</summary>
    private static readonly Vector3 s_sun = Vector3.Normalize(new Vector3(-0.62f, 1, -0.24f));

    private readonly float[] _heights;
    private readonly float _spacing;
    private readonly Mountain _kind;
    private readonly Noise _noise;

    public Massif(Mountain kind)
    {
        (_kind, _noise, _spacing) = (kind, new Noise(kind.Seed), kind.Length / Size);
        const int size = Wet * Erosion.Step;
        var land = new Erosion(
            size, kind.Seed, place => DepthAt(place / size) <= 0, place => 0.1f + kind.Rise * DepthAt(place / size) * DepthAt(place / size));
        var highest = land.Heights.Max();
        _heights = new float[Size * Size];
        for (var i = 0; i < _heights.Length; i++)
        {
            var place = new Vector2(i % Size + 0.5f, i / Size + 0.5f) / Size;
            _heights[i] = Raise(place, land.At(place * size) / highest);
        }
    }

    /// <summary>The height at a place, in world units from the middle.</summary>
    public float HeightAt(Vector2 place)
    {
        var at = place / _spacing + new Vector2(Size / 2 - 0.5f);
        var (x, y) = ((int)MathF.Floor(at.X), (int)MathF.Floor(at.Y));
        if (x < 0 || y < 0 || x >= Size - 1 || y >= Size - 1)
            return Foot;

        var (u, v, i) = (at.X - x, at.Y - y, y * Size + x);
        return float.Lerp(float.Lerp(_heights[i], _heights[i + 1], u), float.Lerp(_heights[i + Size], _heights[i + Size + 1], u), v);
    }

    /// <summary>The direction in which the ground looks. At its feet it is as flat as the land into which it runs.</summary>
    public Vector3 NormalAt(Vector2 place)
    {
        // Broad enough that light shows slopes and not each gully.
        const float reach = 0.55f;
        var (east, north) = (new Vector2(reach, 0), new Vector2(0, reach));
        var steep = Tint.Step(0, 1.6f, HeightAt(place)) / (2 * reach);
        return Vector3.Normalize(new Vector3(
            (HeightAt(place - east) - HeightAt(place + east)) * steep, 1, (HeightAt(place - north) - HeightAt(place + north)) * steep));
    }

    /// <summary>The part of the sky's and the sun's light that reaches a place. It looks towards the sun, and around for what hides the sky.</summary>
    public float LightAt(Vector2 place)
    {
        const float step = 0.7f;
        var height = HeightAt(place);
        var sun = 1f;
        for (var away = step; away < 14; away += step)
            sun = Math.Min(sun, 1 - Tint.Step(-0.1f, 0.9f, HeightAt(place + new Vector2(s_sun.X, s_sun.Z) * away) - height - s_sun.Y * away));

        var sky = 0f;
        const int ways = 8;
        for (var i = 0; i < ways; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / ways);
            var steepest = 0f;
            for (var reach = 0.5f; reach < 7; reach *= 1.7f)
                steepest = Math.Max(steepest, (HeightAt(place + new Vector2(cos, sin) * reach) - height) / reach);
            sky += 1 - steepest / MathF.Sqrt(1 + steepest * steepest);
        }

        return float.Lerp(1, 0.5f * sun + 0.5f * sky / ways, Tint.Step(-0.1f, 1, height));
    }

    /// <summary>How far a place lies inside the outline, which is long and ragged: 0 at its edge, 1 on the ridge.</summary>
    /// <param name="place">From 0 to 1.</param>
    private float DepthAt(Vector2 place) => 0.94f - AlongRidge(place).Length() + 0.3f * _noise.Rough(place.X * 5, place.Y * 5, 3);

    /// <summary>Along the ridge and across it, from -1 to 1.</summary>
    private Vector2 AlongRidge(Vector2 place)
    {
        var offset = place * 2 - Vector2.One;
        var (sin, cos) = MathF.SinCos(_kind.Turn);
        return new Vector2(offset.X * cos + offset.Y * sin, (offset.Y * cos - offset.X * sin) * _kind.Length / _kind.Width);
    }

    /// <param name="height">Of the worn land, from 0 for what lies outside to 1.</param>
    private float Raise(Vector2 place, float height)
    {
        var depth = DepthAt(place);
        if (depth <= 0)
            return Foot;
        return _kind.IsDune ? DuneAt(place) : Foot + Shape(place, height) * Tint.Step(-0.1f, 0.5f, depth);
    }

    private float Shape(Vector2 place, float height)
    {
        height = MathF.Pow(height, _kind.Sharpness) * _kind.Height;
        if (_kind.IsSoft)
            return height;

        // Broken rock, the more the higher it stands.
        height += 0.1f * Math.Min(height, 8) * (_noise.Crests(place.X * _kind.Length / 6, place.Y * _kind.Length / 6, 3) - 0.5f);
        if (_kind.Terraces == 0)
            return height;

        // Ledges where a layer is harder than the one above it.
        var step = height / _kind.Terraces;
        return float.Lerp(height, (MathF.Floor(step) + Tint.Step(0.2f, 0.8f, step - MathF.Floor(step))) * _kind.Terraces, Ledges);
    }

    /// <summary>A long slope before the wind, a crest that winds, and a short steep slope behind.</summary>
    private float DuneAt(Vector2 place)
    {
        var spot = AlongRidge(place);
        var across = spot.Y - 0.3f * _noise.Rough(spot.X * 2.2f, 0, 2) - 0.35f * spot.X * spot.X + 0.15f;
        var profile = across < 0 ? Tint.Step(-1, 0, across) : Tint.Step(0.42f, 0, across);
        return _kind.Height * profile * Tint.Step(1, 0.3f, MathF.Abs(spot.X)) - 0.12f;
    }
}
