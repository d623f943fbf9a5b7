using Artwork.Maps;

namespace Artwork;

/// <summary>
/// The heights of a single mountain, which water has worn: ridges that join, and valleys between them that lead outwards.
/// </summary>
internal sealed class Massif
{
    /// <summary>Towards the map's sun, which stands on the left.</summary>
    private static readonly Vector3 s_sun = Vector3.Normalize(new Vector3(-0.62f, 1, -0.24f));

    private readonly int _side;
    private readonly Vector3[] _corners;
    private readonly float[] _light;
    private readonly float _spacing;

    private readonly Mountain _kind;
    private readonly Noise _noise;

    /// <param name="steps">Triangles across it.</param>
    public Massif(Mountain kind, int steps)
    {
        (_kind, _noise) = (kind, new Noise(kind.Seed));
        var size = steps * Erosion.Step;
        var land = new Erosion(
            size, kind.Seed, place => DepthAt(place / size) <= 0, place => 0.1f + kind.Rise * DepthAt(place / size) * DepthAt(place / size));
        var highest = land.Heights.Max();
        _side = steps + 1;
        _spacing = kind.Length / steps;
        _corners = [.. land.Places.Select((place, i) => CornerAt(place / size, land.IsSea[i] ? 0 : land.Heights[i] / highest))];
        BluntPeaks();
        _light = [.. _corners.Select(LightAt)];
    }

    public int Side => _side;

    public Vector3 this[int column, int row] => _corners[row * _side + column];

    /// <summary>The part of the sky's and the sun's light that reaches a corner.</summary>
    public float LightOf(int column, int row) => _light[row * _side + column];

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

    /// <param name="height">From 0 to 1.</param>
    private float Shape(float height)
    {
        height = MathF.Pow(height, _kind.Sharpness) * _kind.Height;
        if (_kind.Terraces == 0)
            return height;

        // Steep walls between flat steps.
        var step = height / _kind.Terraces;
        return (MathF.Floor(step) + Tint.Step(0.55f, 0.95f, step - MathF.Floor(step))) * _kind.Terraces;
    }

    /// <summary>A long slope before the wind, a crest that winds, and a short steep slope behind.</summary>
    private float DuneAt(Vector2 place)
    {
        var spot = AlongRidge(place);
        var across = spot.Y - 0.3f * _noise.Rough(spot.X * 2.2f, 0, 2) - 0.35f * spot.X * spot.X + 0.15f;
        var profile = across < 0 ? Tint.Step(-1, 0, across) : Tint.Step(0.42f, 0, across);
        return _kind.Height * profile * Tint.Step(1, 0.3f, MathF.Abs(spot.X)) - 0.12f;
    }

    /// <param name="height">Of the worn land, from 0 for what lies outside to 1.</param>
    private Vector3 CornerAt(Vector2 place, float height)
    {
        var raised = height == 0 ? -0.3f : _kind.IsDune ? DuneAt(place) : Shape(height) * Tint.Step(-0.1f, 0.5f, DepthAt(place));
        return new Vector3(place.X - 0.5f, 0, place.Y - 0.5f) * _kind.Length + new Vector3(0, raised, 0);
    }

    /// <summary>No corner stands like a needle above those around it.</summary>
    private void BluntPeaks()
    {
        const float steepest = 1.5f;
        for (var row = 1; row < _side - 1; row++)
        {
            for (var column = 1; column < _side - 1; column++)
            {
                var around = (this[column - 1, row].Y + this[column + 1, row].Y + this[column, row - 1].Y + this[column, row + 1].Y) / 4;
                ref var corner = ref _corners[row * _side + column];
                corner.Y = Math.Min(corner.Y, around + steepest * _spacing);
            }
        }
    }

    /// <summary>Looks towards the sun, and around for what hides the sky.</summary>
    private float LightAt(Vector3 place)
    {
        var sun = 1f;
        for (var step = 1; step < 14; step++)
        {
            var spot = place + s_sun * _spacing * step * 0.8f;
            sun = Math.Min(sun, 1 - Tint.Step(-0.2f, 1.2f, HeightAt(spot) - spot.Y));
        }

        var sky = 0f;
        const int ways = 8;
        for (var i = 0; i < ways; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / ways);
            var steepest = 0f;
            for (var away = 1; away <= 4; away++)
            {
                var reach = away * _spacing * 1.3f;
                steepest = Math.Max(steepest, (HeightAt(place + new Vector3(cos, 0, sin) * reach) - place.Y) / reach);
            }

            sky += 1 - steepest / MathF.Sqrt(1 + steepest * steepest);
        }

        return 0.5f * sun + 0.5f * sky / ways;
    }

    /// <summary>Corners are shifted a little only, so their net serves for places between them.</summary>
    private float HeightAt(Vector3 place)
    {
        var at = new Vector2(place.X, place.Z) / _spacing + new Vector2((_side - 1) / 2f);
        var (x, y) = ((int)MathF.Floor(at.X), (int)MathF.Floor(at.Y));
        if (x < 0 || y < 0 || x >= _side - 1 || y >= _side - 1)
            return 0;

        var (u, v) = (at.X - x, at.Y - y);
        return float.Lerp(
            float.Lerp(this[x, y].Y, this[x + 1, y].Y, u),
            float.Lerp(this[x, y + 1].Y, this[x + 1, y + 1].Y, u), v);
    }
}
