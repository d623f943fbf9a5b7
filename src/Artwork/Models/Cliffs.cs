using System.Globalization;

namespace Artwork;

/// <summary>Rock walls with overgrown land that slopes down behind them.</summary>
/// <remarks>
/// A cliff consists of segments whose centers are (3, 1) or (1, 3) map squares apart, and which join halfway. The name of a segment
/// holds its shape, whether the high ground is on the other side, and a level: 1 and 2 are variants, 8 and 9 end the cliff.
/// </remarks>
internal sealed class Cliffs : Model
{
    private const float RowSpacing = 0.55f;

    /// <summary>The index of the profile's vertex at the upper edge of the wall.</summary>
    private const int WallEdgeIndex = 4;

    /// <summary>The height of the outer edges, which are below the ground.</summary>
    private const float FootHeight = -0.2f;

    /// <summary>The points where segments join, relative to their center.</summary>
    private static readonly Vector2 s_southJoint = new(-2, -6), s_westJoint = new(-6, -2),
        s_northJoint = new(2, 6), s_eastJoint = new(6, 2);

    /// <summary>For each shape the path of the wall, with the high ground on its right.</summary>
    private static readonly (int Shape, Vector2 From, Vector2 To)[] s_wallPaths =
    [
        (3, s_westJoint, s_southJoint), (5, s_southJoint, s_northJoint), (6, s_northJoint, s_westJoint),
        (9, s_southJoint, s_eastJoint), (10, s_westJoint, s_eastJoint), (12, s_eastJoint, s_northJoint),
    ];

    /// <summary>
    /// The cross section from the foot of the wall to its edge, and down the slope behind it: distance from the center, and height.
    /// </summary>
    private static readonly Vector2[] s_profile =
    [
        new(-1.5f, FootHeight), new(-1.05f, 0.5f), new(-0.8f, 1.3f), new(-0.65f, 2.2f), new(-0.3f, 3), new(0.5f, 3.1f), new(1.6f, 2.75f),
        new(3, 1.9f), new(4.6f, 0.95f), new(6.2f, 0.3f), new(7.8f, FootHeight),
    ];

    protected override string Material => "scene/GridScene/shader:Cliff";

    protected override IEnumerable<(string Name, MeshBuilder Mesh)> Build()
    {
        foreach (var (shape, from, to) in s_wallPaths)
        {
            foreach (var (level, end) in GetLevels(shape))
            {
                yield return (GetSegmentName(shape * 10, level), BuildSegment(from, to, end, level));
                yield return (GetSegmentName(shape * 10 + 1, level), BuildSegment(to, from, end, level + 10));
            }
        }
    }

    /// <summary>The levels of a shape, each with the point where the cliff ends, or null if it continues on both sides.</summary>
    private static (int Level, Vector2? End)[] GetLevels(int shape) => shape switch
    {
        5 => [(1, null), (2, null), (8, s_southJoint), (9, s_northJoint)],
        10 => [(1, null), (2, null), (8, s_eastJoint), (9, s_westJoint)],
        _ => [(1, null), (2, null)],
    };

    private static string GetSegmentName(int subType, int level) => string.Create(CultureInfo.InvariantCulture, $"{subType}_{level}");

    /// <summary>Creates a segment. In the vertex colors, red is the light that reaches a vertex, and green is 1 for bare rock.</summary>
    private static MeshBuilder BuildSegment(Vector2 from, Vector2 to, Vector2? end, int seed)
    {
        var mesh = new MeshBuilder(seed);
        var (land, shadow, noise) = (mesh.CreateSurfaceId(), mesh.CreateSurfaceId(), new Noise((uint)seed));
        var rows = (int)((from.Length() + to.Length()) / RowSpacing);
        var (previous, previousShade) = Row(0);
        for (var row = 1; row <= rows; row++)
        {
            var (next, shade) = Row((float)row / rows);
            ConnectRows(previous, next, mesh.AddUpwardTriangle);
            ConnectRows(previousShade, shade, mesh.AddDecalTriangle);
            (previous, previousShade) = (next, shade);
        }

        AddStones(mesh, from, to);
        return mesh;

        (MeshBuilder.Vertex[] Land, MeshBuilder.Vertex[] Shade) Row(float t)
        {
            var (center, right) = GetPathPoint(from, to, t);
            var height = end == null ? 1 : Interpolation.SmoothStep(0.1f, 0.7f, end == from ? t : 1 - t);

            // The variation is 0 at the joints so that segments fit together.
            var (rough, soft) = (1 - MathF.Pow(2 * t - 1, 6), Interpolation.SmoothStep(0, 0.3f, t) * Interpolation.SmoothStep(1, 0.7f, t));
            var (jut, notch) = (mesh.Random(-0.45f, 0.45f) * rough, mesh.Random(-0.35f, 0.25f) * rough);
            var vertices = new MeshBuilder.Vertex[s_profile.Length];
            for (var i = 0; i < vertices.Length; i++)
            {
                var (away, up) = (s_profile[i].X, s_profile[i].Y);
                if (i <= WallEdgeIndex)
                    away += jut + mesh.Random(-0.06f, 0.06f) * rough;
                var position = ClampToBisector(center, center + right * away, from, to);
                if (up > 0)
                    up += (i == WallEdgeIndex ? notch : 0) + 0.35f * soft * noise.Sample(position.X * 0.35f, position.Y * 0.35f);
                var light = i < WallEdgeIndex ? 0.6f + 0.1f * i : 1;
                vertices[i] = new MeshBuilder.Vertex(
                    new Vector3(position.X, (up - FootHeight) * height + FootHeight, position.Y), new Vector3(light, 0, 0), 0, 0, land);
            }

            var shadowWidth = 0.9f + Math.Max(0, Vector2.Dot(SoftShadow.OffsetPerHeight, -right)) * s_profile[WallEdgeIndex].Y;
            return (vertices, [Shade(0, 1 - 0.5f * height), Shade(shadowWidth * 0.6f, 1 - 0.35f * height), Shade(shadowWidth + 0.8f, 1)]);

            MeshBuilder.Vertex Shade(float away, float transparency)
            {
                var position = ClampToBisector(center, center + right * (s_profile[1].X - away), from, to);
                return new MeshBuilder.Vertex(new Vector3(position.X, 0.03f, position.Y), SoftShadow.Color, 0, transparency, shadow);
            }
        }
    }

    private static void ConnectRows(MeshBuilder.Vertex[] previous, MeshBuilder.Vertex[] next,
        Action<MeshBuilder.Vertex, MeshBuilder.Vertex, MeshBuilder.Vertex> addTriangle)
    {
        for (var i = 1; i < previous.Length; i++)
        {
            addTriangle(previous[i - 1], previous[i], next[i]);
            addTriangle(previous[i - 1], next[i], next[i - 1]);
        }
    }

    /// <summary>Returns a point on the path, and the direction to its right.</summary>
    private static (Vector2 Center, Vector2 Right) GetPathPoint(Vector2 from, Vector2 to, float t)
    {
        var along = Vector2.Normalize((1 - t) * -from + t * to);
        return ((1 - t) * (1 - t) * from + t * t * to, new Vector2(along.Y, -along.X));
    }

    /// <summary>Adds rocks that have fallen from the wall.</summary>
    private static void AddStones(MeshBuilder mesh, Vector2 from, Vector2 to)
    {
        for (var i = 0; i < 5; i++)
        {
            var (center, right) = GetPathPoint(from, to, mesh.Random(0.12f, 0.88f));
            var position = center - right * mesh.Random(1.5f, 2.3f);
            var size = mesh.Random(0.2f, 0.5f);
            mesh.AddStone(new Vector3(position.X, size * 0.2f, position.Y), new Vector3(size, size * 0.8f, size), new Vector3(0.8f, 1, 0),
                0.3f);
        }
    }

    /// <summary>Keeps the inner side of a bend from overlapping itself, by clamping vertices to the bisector.</summary>
    private static Vector2 ClampToBisector(Vector2 center, Vector2 position, Vector2 from, Vector2 to)
    {
        var across = from - to;
        var (here, there) = (Vector2.Dot(center, across), Vector2.Dot(position, across));
        return from == -to || here * there >= 0 || Vector2.Dot(position, from + to) < 0
            ? position
            : Vector2.Lerp(center, position, here / (here - there));
    }
}
