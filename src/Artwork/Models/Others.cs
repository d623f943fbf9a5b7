namespace Artwork;

/// <summary>Objects that look the same in all seasons: a fog bank for the map's border (1) and the plate behind names (2).</summary>
internal sealed class Others : Model
{
    private const int MistDiscCount = 24;
    private const int DiscSideCount = 10;
    private const float MistRadius = 52;

    protected override IEnumerable<(string Name, MeshBuilder Mesh)> Build() => [("1_0", BuildMist()), ("2_0", BuildNamePlate())];

    /// <summary>Soft discs at several heights, which the shader lets drift.</summary>
    private static MeshBuilder BuildMist()
    {
        var mesh = new MeshBuilder(1) { Material = "scene/GridScene/shader:Cloud" };
        for (var i = 0; i < MistDiscCount; i++)
        {
            // From bottom to top, since they are drawn in this order.
            var (sin, cos) = MathF.SinCos(i * 2.4f);
            var distance = MathF.Sqrt((i + 0.5f) / MistDiscCount) * MistRadius;
            AddDisc(mesh, new Vector3(cos * distance, 1 + 11f * i / MistDiscCount, sin * distance), mesh.Random(17, 34));
        }

        return mesh;
    }

    /// <summary>A dark band of length 1 between golden lines, which fades out on both sides. It is vertical and faces south.</summary>
    private static MeshBuilder BuildNamePlate()
    {
        var mesh = new MeshBuilder(2) { Material = "scene/GridScene/shader:Plate" };
        var (band, gold) = (new Vector3(0.09f, 0.11f, 0.16f), new Vector3(0.86f, 0.7f, 0.38f));
        AddBand(mesh, -0.95f, 0.95f, band, 0.24f);
        AddBand(mesh, 0.87f, 0.95f, gold, 0.1f);
        AddBand(mesh, -0.95f, -0.87f, gold, 0.1f);
        return mesh;
    }

    private static void AddBand(MeshBuilder mesh, float low, float high, Vector3 tint, float transparency)
    {
        ReadOnlySpan<(float X, float Transparency)> columns = [(-0.5f, 1), (-0.3f, transparency), (0.3f, transparency), (0.5f, 1)];
        for (var i = 1; i < columns.Length; i++)
        {
            var (left, right) = (columns[i - 1], columns[i]);
            var (a, b) = (At(left, low), At(left, high));
            var (c, d) = (At(right, low), At(right, high));
            mesh.Add(a, b, d);
            mesh.Add(a, d, c);
        }

        MeshBuilder.Vertex At((float X, float Transparency) column, float height) => new(new Vector3(column.X, height, 0), tint, 0, column.Transparency);
    }

    /// <summary>Adds a disc that is transparent at the edge.</summary>
    private static void AddDisc(MeshBuilder mesh, Vector3 center, float radius)
    {
        var surface = mesh.CreateSurfaceId();
        var tint = Vector3.One * mesh.Random(0.92f, 1);
        for (var side = 0; side < DiscSideCount; side++)
            mesh.AddUpwardTriangle(new MeshBuilder.Vertex(center, tint, 0, 0, surface), Rim(side), Rim((side + 1) % DiscSideCount));

        MeshBuilder.Vertex Rim(int side)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * side / DiscSideCount);
            return new MeshBuilder.Vertex(center + new Vector3(cos, 0, sin * 0.8f) * radius, tint, 0, 1, surface);
        }
    }
}
