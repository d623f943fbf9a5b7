using System.Numerics;

namespace Desktop;

/// <summary>Simple bodies of radius 1 around the origin.</summary>
internal static class DemoMeshes
{
    public static Mesh MakeBox()
    {
        var vertices = new List<Vector3>();
        var triangles = new List<int>();
        ReadOnlySpan<Vector3> sides =
            [Vector3.UnitX, -Vector3.UnitX, Vector3.UnitY, -Vector3.UnitY, Vector3.UnitZ, -Vector3.UnitZ];
        foreach (var side in sides)
        {
            var up = side.Y == 0 ? Vector3.UnitY : Vector3.UnitZ;
            var right = Vector3.Cross(up, -side);
            var first = vertices.Count;
            vertices.AddRange([side - up - right, side + up - right, side + up + right, side - up + right]);
            triangles.AddRange([first, first + 1, first + 2, first, first + 2, first + 3]);
        }

        return Make(vertices, triangles);
    }

    public static Mesh MakeBall(int rings)
    {
        var vertices = new List<Vector3>();
        var triangles = new List<int>();
        var columns = rings * 2;
        for (var ring = 0; ring <= rings; ring++)
        {
            var (height, radius) = MathF.SinCos(MathF.PI * ring / rings - MathF.PI / 2);
            for (var column = 0; column <= columns; column++)
            {
                var (z, x) = MathF.SinCos(MathF.Tau * column / columns);
                vertices.Add(new Vector3(x * radius, height, z * radius));
                if (ring == rings || column == columns)
                    continue;

                var at = vertices.Count - 1;
                triangles.AddRange([at, at + columns + 1, at + 1, at + 1, at + columns + 1, at + columns + 2]);
            }
        }

        var ball = Make(vertices, triangles);
        ball.SetNormals([.. vertices]);
        return ball;
    }

    public static Mesh MakePlane(float size, float tiles)
    {
        var half = size / 2;
        var plane = Make([new(-half, 0, -half), new(-half, 0, half), new(half, 0, half), new(half, 0, -half)], [0, 1, 2, 0, 2, 3]);
        plane.SetUvs(0, [Vector2.Zero, new(0, tiles), new(tiles, tiles), new(tiles, 0)]);
        return plane;
    }

    private static Mesh Make(List<Vector3> vertices, List<int> triangles)
    {
        var mesh = new Mesh();
        mesh.SetVertices([.. vertices]);
        mesh.SetTriangles([.. triangles]);
        mesh.ComputeNormals();
        return mesh;
    }
}
