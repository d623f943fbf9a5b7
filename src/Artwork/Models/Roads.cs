using Artwork.Maps;

namespace Artwork;

/// <summary>A road segment for each <see cref="RoadShape"/>, and bridges.</summary>
/// <remarks>
/// A road enters the map square at a side or corner, and bends smoothly towards the road on the opposite side. The texture coordinates
/// hold the distance from the middle of the road, from 0 to 1, for the shader.
/// </remarks>
internal sealed class Roads : Model
{
    /// <summary>In world units.</summary>
    private const float HalfSquareSize = 2;

    /// <summary>Half the width of a road with its worn edges, and of a bridge.</summary>
    private const float HalfRoadWidth = 1.15f;
    private const float HalfBridgeWidth = 1.05f;
    private const int StepsPerCurve = 5;

    /// <summary>Where the roads of a square meet, relative to its corner. The game places roads 0.3 above the ground.</summary>
    private static readonly Vector3 s_meetingPoint = new(
        2 * HalfSquareSize * RoadShape.MeetingPoint.X, -0.27f, 2 * HalfSquareSize * RoadShape.MeetingPoint.Y);

    /// <summary>Straight roads and junctions on edited maps, where <c>GridSceneData.ChangeRoadImpl</c> chooses the shapes.</summary>
    private static readonly int[] s_editedMapShapes = [3, 7, 11, 12, 13, 14, 15];

    /// <summary>
    /// Bends, and segments that span two or three squares. Their ends are relative to the center of the main square, in half squares.
    /// </summary>
    private static readonly (int Shape, Vector2 From, Vector2 To)[] s_links =
    [
        (5, new(0, -1), new(1, 0)), (6, new(0, -1), new(-1, 0)), (9, new(0, 1), new(1, 0)), (10, new(0, 1), new(-1, 0)),
        (303, new(-1, 0), new(3, 0)), (30303, new(-3, 0), new(3, 0)), (1212, new(0, -1), new(0, 3)), (121212, new(0, -3), new(0, 3)),
        (510, new(0, -1), new(2, 1)), (1005, new(-1, 0), new(1, 2)), (51005, new(-2, -1), new(1, 2)),
        (609, new(-1, 0), new(1, -2)), (906, new(0, 1), new(2, -1)), (60906, new(-1, 2), new(2, -1)),
    ];

    protected override string Material => "Road";

    protected override IEnumerable<(string Name, MeshBuilder Mesh)> Build()
    {
        foreach (var shape in RoadShape.SmoothShapes.Union(s_editedMapShapes))
            yield return ($"{shape}_0", BuildRoad(shape));
        foreach (var (shape, from, to) in s_links)
            yield return ($"{shape}_0", BuildSegment(shape, from * HalfSquareSize, to * HalfSquareSize));
        foreach (var shape in RoadShape.SmoothShapes.Where(static shape => RoadShape.GetDirections(shape).Count() <= 2))
            yield return ($"{RoadShape.BridgeBit + shape}_0", BuildBridge(shape));
    }

    private static MeshBuilder BuildRoad(int shape)
    {
        var mesh = new MeshBuilder(shape);
        int[] directions = [.. RoadShape.GetDirections(shape)];
        var done = new HashSet<(int, int)>();
        foreach (var direction in directions)
        {
            var other = directions.Length == 1 ? direction : directions.MaxBy(other => GetAngleBetween(direction, other));
            if (done.Add((Math.Min(direction, other), Math.Max(direction, other))))
            {
                var (from, to) = (GetRoadEnd(direction), other == direction ? Vector2.Zero : GetRoadEnd(other));
                AddCurvedRoad(mesh, from, from / 3, to / 3, to);
            }
        }

        return mesh;
    }

    private static MeshBuilder BuildSegment(int shape, Vector2 from, Vector2 to)
    {
        var mesh = new MeshBuilder(shape);
        AddCurvedRoad(mesh, from, from + Into(from), to - Into(to), to, 2 * StepsPerCurve, endsAtSides: true);
        return mesh;

        // The tangent at an end. It is halfway between a right angle to the square's side and the direction of the segment, to avoid a
        // zigzag.
        Vector2 Into(Vector2 end)
        {
            var direction = to - from;
            var straight = MathF.Abs(end.X) % (2 * HalfSquareSize) == HalfSquareSize
                ? new Vector2(MathF.Sign(direction.X), 0)
                : new Vector2(0, MathF.Sign(direction.Y));
            return Vector2.Normalize(straight + Vector2.Normalize(direction)) * direction.Length() / 3;
        }
    }

    private static int GetAngleBetween(int direction, int other)
    {
        var angle = Math.Abs(direction - other);
        return Math.Min(angle, RoadShape.DirectionCount - angle);
    }

    /// <summary>The point where a road leaves the square, relative to its center.</summary>
    private static Vector2 GetRoadEnd(int direction) =>
        new Vector2(RoadShape.GetStep(direction).X, RoadShape.GetStep(direction).Y) * HalfSquareSize;

    /// <summary>Adds a road along a cubic Bézier curve.</summary>
    /// <param name="endsAtSides">
    /// Whether both ends run along a side of the square instead of at a right angle to the curve. Otherwise, there would be a gap before a
    /// straight road.
    /// </param>
    private static void AddCurvedRoad(
        MeshBuilder mesh, Vector2 from, Vector2 firstControl, Vector2 secondControl, Vector2 to,
        int steps = StepsPerCurve, bool endsAtSides = false)
    {
        var surface = mesh.CreateSurfaceId();
        for (var step = 0; step < steps; step++)
        {
            foreach (var side in (ReadOnlySpan<float>)[-HalfRoadWidth, HalfRoadWidth])
            {
                var (a, b) = (At(step, 0), At(step + 1, 0));
                var (c, d) = (At(step, side), At(step + 1, side));
                mesh.AddUpwardTriangle(a, b, d);
                mesh.AddUpwardTriangle(a, d, c);
            }
        }

        MeshBuilder.Vertex At(int step, float side)
        {
            var t = (float)step / steps;
            var middle = Vector2.Lerp(firstControl, secondControl, t);
            var before = Vector2.Lerp(Vector2.Lerp(from, firstControl, t), middle, t);
            var after = Vector2.Lerp(middle, Vector2.Lerp(secondControl, to, t), t);
            var position = Vector2.Lerp(before, after, t);
            var tangent = Vector2.Normalize(after - before + (to - from) * 0.001f);
            if (endsAtSides && (step == 0 || step == steps))
                tangent = Vector2.Round(tangent);
            position += new Vector2(-tangent.Y, tangent.X) * side;
            return new MeshBuilder.Vertex(s_meetingPoint + new Vector3(position.X, 0, position.Y), Vector3.One, side == 0 ? 0 : 1, 0, surface);
        }
    }

    /// <summary>
    /// A bridge of planks with railings and a stone base. It runs straight from the shape's first direction to the opposite side.
    /// </summary>
    private MeshBuilder BuildBridge(int shape)
    {
        var (stone, wood) = (new Vector3(0.66f, 0.62f, 0.55f), new Vector3(0.6f, 0.45f, 0.3f));
        var end = GetRoadEnd(RoadShape.GetDirections(shape).First());
        var (length, angle) = (end.Length() * 2, -MathF.Atan2(end.Y, end.X));
        var bridge = new MeshBuilder(shape);
        bridge.AddBox(Vector3.Zero, new Vector3(length, 0.2f, HalfBridgeWidth * 1.9f), 0, wood * 0.5f);
        var planks = (int)MathF.Round(length / 0.5f);
        for (var i = 0; i < planks; i++)
        {
            var position = new Vector3(((i + 0.5f) / planks - 0.5f) * length, 0.2f, 0);
            bridge.AddBox(position, new Vector3(length / planks - 0.07f, 0.08f, HalfBridgeWidth * 2), 0, wood * bridge.Random(0.88f, 1.14f));
        }

        foreach (var side in (ReadOnlySpan<float>)[-HalfBridgeWidth, HalfBridgeWidth])
        {
            bridge.AddBox(new Vector3(0, 0.72f, side), new Vector3(length, 0.12f, 0.16f), 0, wood * 1.1f);
            for (var post = 0; post < 4; post++)
                bridge.AddBox(new Vector3((post / 4f - 0.375f) * length, 0, side), new Vector3(0.16f, 0.85f, 0.2f), 0, wood * 0.8f);
            bridge.AddBox(new Vector3(0, -0.2f, side), new Vector3(0.7f, 0.5f, 0.5f), 0, stone);
        }

        if (Season == Season.Winter)
            bridge.AddSnow(0.6f);
        bridge.AddShadow();
        var placed = new MeshBuilder(0) { Material = MapObjectMaterial };
        placed.Add(bridge, s_meetingPoint, angle);
        return placed;
    }
}
