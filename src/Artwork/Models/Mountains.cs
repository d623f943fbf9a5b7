using Artwork.Maps;

namespace Artwork;

/// <summary>Mountains, which form ranges if they are close together.</summary>
/// <remarks>Their ids are those of <see cref="MountainKind"/>. The shader sets their colors.</remarks>
internal sealed class Mountains : Model
{
    /// <summary>World units between two vertices.</summary>
    private const float Spacing = 1.5f;

    /// <summary>World units by which the simplified surface may be too high or too low: a pixel, seen from nearby.</summary>
    private const float MaxError = 0.1f;

    /// <summary>The first shape of each type. All but the hills also have a second one, which only differs in its seed.</summary>
    private static readonly MountainShape[] s_firstShapes =
    [
        new(1, 18, 14, 1.9f, 0.4f) { CenterUplift = 0.4f, Sharpness = 0.9f },       // hill
        new(2, 27, 19, 2.9f, 2.7f) { CenterUplift = 0.5f, Sharpness = 0.9f },       // wide hill
        new(3, 24, 20, 9, 0.9f),                                                    // mountain
        new(4, 31, 24, 12.5f, 2.4f),                                                // high mountain
        new(5, 15, 12, 6.5f, 0.2f),                                                 // crag
        new(6, 40, 32, 17, 0.5f),                                                   // massif
        new(7, 36, 17, 10, 0),                                                      // ridge from west to east
        new(8, 36, 17, 10.5f, MathF.PI / 4),                                        // ridge to the northeast
        new(9, 36, 17, 10, MathF.PI / 2),                                           // ridge to the north
        new(10, 36, 17, 10.5f, MathF.PI * 3 / 4),                                   // ridge to the northwest
        new(11, 23, 15, 6.5f, 2.9f) { TerraceHeight = 1.6f, Sharpness = 0.9f },     // table mountain
        new(12, 31, 22, 11, 2.7f) { TerraceHeight = 2.1f, Sharpness = 0.95f },      // high table mountain
        new(13, 38, 19, 9.5f, 0.3f) { TerraceHeight = 1.9f, Sharpness = 0.95f },    // table ridge
        new(14, 26, 15, 3.2f, 0.35f) { IsDune = true },                             // dune
        new(15, 36, 17, 4.4f, 0.5f) { IsDune = true },                              // long dune
        new(16, 33, 17, 8.5f, 1.9f) { TerraceHeight = 1.8f, Sharpness = 0.9f },     // steep table mountain
        new(17, 15, 12, 8.5f, 1.1f) { TerraceHeight = 2.4f, Sharpness = 0.8f },     // rock pillar
    ];

    private static readonly MountainShape[] s_allShapes =
        [.. s_firstShapes, .. s_firstShapes[2..].Select(static kind => kind with { Seed = kind.Seed + (uint)s_firstShapes.Length })];
    private static readonly Lazy<MountainHeightField[]> s_heightFields = new(static () =>
    {
        var shapes = new MountainHeightField[s_allShapes.Length];
        Parallel.For(0, shapes.Length, i => shapes[i] = new MountainHeightField(s_allShapes[i]));
        return shapes;
    });

    /// <summary>The height fields of all mountains in the order of their ids, each with the mountain's length in world units.</summary>
    public static IReadOnlyList<(MountainHeightField Shape, float Length)> HeightFields =>
        [.. s_heightFields.Value.Zip(s_allShapes, static (shape, kind) => (shape, kind.Length))];

    protected override string Material => "Mountain";

    protected override IEnumerable<(string Name, MeshBuilder Mesh)> Build()
    {
        for (var i = 0; i < s_allShapes.Length; i++)
            yield return ($"{i + 1}_0", BuildMountain(s_heightFields.Value[i], s_allShapes[i], i));
    }

    /// <summary>
    /// Creates the mesh of a mountain. In the vertex colors, red is the light that reaches a vertex, and green marks sand.
    /// </summary>
    /// <remarks>
    /// The texture coordinates hold the mountain's index and length. From them, the shader finds its light in
    /// <see cref="MountainRelief"/>.
    /// </remarks>
    private static MeshBuilder BuildMountain(MountainHeightField heightField, MountainShape shape, int index)
    {
        var mesh = new MeshBuilder(1) { Material = shape.IsCoveredByGround ? "Hill" : null };
        var surfaceId = mesh.CreateSurfaceId();
        var surface = new HeightMesh();
        var steps = (int)(shape.Length / Spacing);
        for (var row = 0; row < steps; row++)
        {
            for (var column = 0; column < steps; column++)
            {
                var (a, b) = (VertexAt(column, row), VertexAt(column + 1, row));
                var (c, d) = (VertexAt(column, row + 1), VertexAt(column + 1, row + 1));

                // Split the square along the ridge or gully.
                if (MathF.Abs(a.Position.Y - d.Position.Y) > MathF.Abs(b.Position.Y - c.Position.Y))
                    (a, b, c, d) = (b, d, a, c);
                surface.Add(a, d, b);
                surface.Add(a, c, d);
            }
        }

        surface.CutAtGround();

        // The light on hills is calculated per vertex, so they need all vertices.
        if (!shape.IsCoveredByGround)
            surface.Simplify(MaxError);
        foreach (var triangle in surface.Triangles)
            mesh.Add(triangle[0], triangle[1], triangle[2]);
        return mesh;

        MeshBuilder.Vertex VertexAt(int column, int row)
        {
            var position = (new Vector2(column, row) / steps - new Vector2(0.5f)) * shape.Length;
            var tint = new Vector3(heightField.GetLight(position), shape.IsSandy ? 1 : 0, 0);
            return new MeshBuilder.Vertex(new Vector3(position.X, heightField.GetHeight(position), position.Y), tint, index, shape.Length,
                surfaceId);
        }
    }
}
