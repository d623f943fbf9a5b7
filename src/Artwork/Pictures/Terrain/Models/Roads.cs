using Artwork.Maps;

namespace Artwork;

/// <summary>
/// Pieces of road by their <see cref="RoadShape"/>, and bridges. Each way enters at a side or corner of the square and bends
/// smoothly towards the one that lies opposite. Their shader paints them; it reads the distance from the road's middle, from 0 to
/// 1, in their texture coordinates.
/// </summary>
internal sealed class Roads : Model
{
    /// <summary>Half a square.</summary>
    private const float Side = 2;

    /// <summary>Half the width of the road with its worn edges, and of bridges.</summary>
    private const float Half = 1.15f;
    private const float HalfBridge = 0.62f;

    /// <summary>The game puts them 0.3 above the ground.</summary>
    private const float Height = -0.27f;

    private const int Parts = 5;

    private static readonly int[] s_rules = [3, 5, 6, 7, 9, 10, 11, 12, 13, 14, 15];

    protected override string Material => "Road";

    protected override IEnumerable<(string Name, Solid Solid)> Build()
    {
        foreach (var shape in RoadShape.Smooth.Union(s_rules))
            yield return ($"{shape}_0", Road(shape));
        foreach (var shape in RoadShape.Smooth.Where(static shape => RoadShape.WaysOf(shape).Count() <= 2))
            yield return ($"{RoadShape.Bridge + shape}_0", Bridge(shape));
    }

    private static Solid Road(int shape)
    {
        var solid = new Solid(shape);
        int[] ways = [.. RoadShape.WaysOf(shape)];
        var done = new HashSet<(int, int)>();
        foreach (var way in ways)
        {
            var other = ways.Length == 1 ? way : ways.MaxBy(other => AngleBetween(way, other));
            if (done.Add((Math.Min(way, other), Math.Max(way, other))))
                AddWay(solid, EndOf(way), other == way ? Vector2.Zero : EndOf(other));
        }

        return solid;
    }

    private static int AngleBetween(int way, int other)
    {
        var turn = Math.Abs(way - other);
        return Math.Min(turn, RoadShape.Ways - turn);
    }

    /// <summary>Where a way leaves the square, from its middle.</summary>
    private static Vector2 EndOf(int way) => new Vector2(RoadShape.StepOf(way).X, RoadShape.StepOf(way).Y) * Side;

    /// <summary>A band that is drawn towards the square's middle.</summary>
    private static void AddWay(Solid solid, Vector2 from, Vector2 to)
    {
        var surface = solid.NewSurface();
        for (var part = 0; part < Parts; part++)
        {
            foreach (var side in (ReadOnlySpan<float>)[-Half, Half])
            {
                var (a, b) = (At(part, 0), At(part + 1, 0));
                var (c, d) = (At(part, side), At(part + 1, side));
                solid.AddFlat(a, b, d);
                solid.AddFlat(a, d, c);
            }
        }

        Solid.Corner At(int part, float side)
        {
            var t = (float)part / Parts;
            var place = (1 - t) * (1 - t) * from + t * t * to;
            var way = Vector2.Normalize(-2 * (1 - t) * from + 2 * t * to + (to - from) * 0.001f);
            place += new Vector2(-way.Y, way.X) * side;
            return new Solid.Corner(new Vector3(Side + place.X, Height, Side + place.Y), Vector3.One, side == 0 ? 0 : 1, 0, surface);
        }
    }

    /// <summary>A low arch of stone with walls on both sides; it goes straight from the shape's first way to the opposite side.</summary>
    private Solid Bridge(int shape)
    {
        var stone = new Vector3(0.66f, 0.62f, 0.55f);
        var end = EndOf(RoadShape.WaysOf(shape).First());
        var (length, turn) = (end.Length() * 2, -MathF.Atan2(end.Y, end.X));
        var bridge = new Solid(shape);
        bridge.AddBox(new Vector3(0, 0.1f, 0), new Vector3(length, 0.16f, HalfBridge * 2), 0, new Vector3(0.66f, 0.56f, 0.42f));
        foreach (var side in (ReadOnlySpan<float>)[-HalfBridge, HalfBridge])
        {
            bridge.AddBox(new Vector3(0, 0, side), new Vector3(length, 0.55f, 0.2f), 0, stone);
            for (var pier = -1; pier <= 1; pier += 2)
                bridge.AddBox(new Vector3(pier * length / 4, 0, side), new Vector3(0.4f, 0.72f, 0.36f), 0, stone * 0.92f);
        }

        if (Season == Season.Winter)
            bridge.LetSnow(0.6f);
        bridge.AddShadow();
        var placed = new Solid(0) { Material = PieceMaterial };
        placed.Add(bridge, new Vector3(Side, Height, Side), turn);
        return placed;
    }
}
