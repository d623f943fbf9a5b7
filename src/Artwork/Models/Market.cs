namespace Artwork;

/// <summary>A market in front of a city: the surrounding meadow, the paved square with a well, and the stalls of three trades.</summary>
internal sealed class Market : Model
{
    /// <summary>The end of the road to the city's gate in the north.</summary>
    private const float RoadEndZ = 26;
    private const float HalfRoadWidth = 2.4f;

    /// <summary>The number of stripes on the cloth of a stall.</summary>
    private const int StripeCount = 6;

    private static readonly Vector2 s_halfSize = new(22, 14);
    private static readonly Vector3 s_woodColor = new(0.52f, 0.37f, 0.24f);
    private static readonly Vector3 s_stoneColor = new(0.72f, 0.68f, 0.6f);
    private static readonly Vector3 s_creamColor = new(0.95f, 0.9f, 0.78f);

    /// <summary>The colors of the cloth and the goods of each trade.</summary>
    private static readonly (Vector3 Cloth, Vector3 Goods)[] s_trades =
    [
        (new(0.75f, 0.22f, 0.17f), new(0.86f, 0.42f, 0.14f)),
        (new(0.22f, 0.4f, 0.6f), new(0.62f, 0.68f, 0.72f)),
        (new(0.32f, 0.5f, 0.25f), new(0.8f, 0.72f, 0.3f)),
    ];

    protected override string Material => "market";

    /// <summary>A table below a striped cloth, 3 wide and 2 deep.</summary>
    public static MeshBuilder BuildStall(int tradeIndex, bool isSnowy = false)
    {
        var (cloth, goods) = s_trades[tradeIndex];
        var mesh = new MeshBuilder(3);
        mesh.AddBox(Vector3.Zero, new Vector3(2.8f, 0.85f, 1.1f), 0, s_woodColor);
        for (var i = 0; i < 4; i++)
            mesh.AddBox(new Vector3(i % 2 * 2.8f - 1.4f, 0, i / 2 * 1.8f - 0.9f), new Vector3(0.12f, i < 2 ? 1.8f : 2.2f, 0.12f), 0,
                s_woodColor * 0.8f);
        for (var i = 0; i < StripeCount; i++)
        {
            var (a, b, c, d) = (GetClothPoint(i, 0), GetClothPoint(i, 1), GetClothPoint(i + 1, 1), GetClothPoint(i + 1, 0));
            var tint = i % 2 == 0 ? cloth : s_creamColor;
            mesh.Add(a, b, c, Vector3.UnitY, tint);
            mesh.Add(a, c, d, Vector3.UnitY, tint);
            mesh.Add(a, d, a - new Vector3(-0.275f, 0.3f, 0), -Vector3.UnitZ, tint * 0.92f);
        }

        for (var i = 0; i < 12; i++)
        {
            var position = new Vector3(-1.15f + i % 6 * 0.46f, 0.95f, i / 6 * 0.42f - 0.25f);
            mesh.AddStone(position, new Vector3(0.17f, 0.15f, 0.17f), goods * mesh.Random(0.82f, 1.15f), 0.1f);
        }

        mesh.AddBox(new Vector3(1.9f, 0, -0.5f), new Vector3(0.6f, 0.5f, 0.6f), 0.3f, s_woodColor * 1.15f);
        if (isSnowy)
            mesh.Add(BuildStallSnow(tradeIndex), Vector3.Zero);
        return mesh;
    }

    protected override IEnumerable<(string Name, MeshBuilder Mesh)> Build()
    {
        yield return ("Ground", BuildGround());
        yield return ("Square", BuildSquare());
        for (var trade = 0; trade < s_trades.Length; trade++)
        {
            var stall = BuildStall(trade);
            stall.AddShadow();
            yield return ($"Stall_{trade + 1}", stall);
        }

        yield return ("Snow", BuildSnow());
    }

    /// <summary>Snow on the upper part of a stall's cloth. The lower part shows its colors.</summary>
    private static MeshBuilder BuildStallSnow(int seed)
    {
        var mesh = new MeshBuilder(seed);
        var thickness = new Vector3(0, 0.06f, 0);
        var edge = Enumerable.Range(0, StripeCount + 1).Select(i => GetClothPoint(i, mesh.Random(0.25f, 0.55f)) + thickness).ToArray();
        for (var i = 0; i < StripeCount; i++)
        {
            var (left, right) = (GetClothPoint(i, 1) + thickness, GetClothPoint(i + 1, 1) + thickness);
            mesh.Add(edge[i], left, right, Vector3.UnitY, MeshBuilder.SnowColor);
            mesh.Add(edge[i], right, edge[i + 1], Vector3.UnitY, MeshBuilder.SnowColor);
        }

        return mesh;
    }

    /// <param name="up">From 0 at the lower edge of the cloth to 1 at the upper edge.</param>
    private static Vector3 GetClothPoint(int stripe, float up) => new(-1.65f + stripe * 0.55f, 1.75f + up * 0.6f, -1.15f + up * 2.2f);

    /// <summary>Snow on all stalls, whose positions are in map_1.object.</summary>
    private static MeshBuilder BuildSnow()
    {
        var mesh = new MeshBuilder(1);
        foreach (var z in (ReadOnlySpan<float>)[-8, -3.5f, 3.5f, 8])
        {
            foreach (var x in (ReadOnlySpan<float>)[-14, -9, -4.5f, 4.5f, 9, 14])
                mesh.Add(BuildStallSnow((int)(x * 10 + z)), new Vector3(x, 0, z));
        }

        return mesh;
    }

    /// <summary>The surrounding meadow. It uses the map's ground material, which reads the light from the red vertex color.</summary>
    private static MeshBuilder BuildGround()
    {
        const int extent = 96;
        const int step = 6;
        var mesh = new MeshBuilder(1);
        var surface = mesh.CreateSurfaceId();
        for (var z = -extent / 2; z < extent; z += step)
        {
            for (var x = -extent; x < extent; x += step)
            {
                mesh.AddUpwardTriangle(At(x, z), At(x, z + step), At(x + step, z + step));
                mesh.AddUpwardTriangle(At(x, z), At(x + step, z + step), At(x + step, z));
            }
        }

        return mesh;

        MeshBuilder.Vertex At(int x, int z) => new(new Vector3(x, 0, z), Vector3.UnitX, 0, 0, surface);
    }

    private static MeshBuilder BuildSquare()
    {
        var mesh = new MeshBuilder(11);
        AddPaving(mesh);
        mesh.AddCone(Vector3.Zero, 1.5f, 1.4f, 0.55f, 12, s_stoneColor);
        mesh.AddCone(new Vector3(0, 0.55f, 0), 1.15f, 1.15f, 0.02f, 12, new Vector3(0.3f, 0.5f, 0.6f));
        mesh.AddCone(new Vector3(0, 0.5f, 0), 0.28f, 0.2f, 1.5f, 8, s_stoneColor * 1.05f);
        mesh.AddStone(new Vector3(0, 2.1f, 0), new Vector3(0.34f, 0.3f, 0.34f), s_stoneColor * 1.1f, 0.05f);
        mesh.AddShadow();
        return mesh;
    }

    /// <summary>Adds rows of slabs in slightly different colors. Towards the edge they are overgrown with grass.</summary>
    private static void AddPaving(MeshBuilder mesh)
    {
        for (var z = -s_halfSize.Y; z < RoadEndZ; z++)
        {
            for (var x = -s_halfSize.X; x < s_halfSize.X; x++)
            {
                var left = x + ((int)z & 1) * 0.5f;
                var toSquare = (new Vector2(left + 0.5f, z + 0.5f) / s_halfSize).Length();
                var toRoad = z > 0 ? MathF.Abs(left + 0.5f) / HalfRoadWidth : 1;
                var edge = MathF.Min(toSquare, toRoad) + mesh.Random(-0.1f, 0.1f);
                var transparency = 0.12f + Interpolation.SmoothStep(0.75f, 1.05f, edge);
                if (transparency >= 1)
                    continue;

                var tint = new Vector3(0.72f, 0.66f, 0.54f) * mesh.Random(0.92f, 1.05f);
                var (a, b, c, d) = (At(left, z), At(left, z + 1), At(left + 1, z + 1), At(left + 1, z));
                mesh.AddDecalTriangle(a, b, c);
                mesh.AddDecalTriangle(a, c, d);

                MeshBuilder.Vertex At(float x, float z) => new(new Vector3(x, 0.02f, z), tint, 0, transparency);
            }
        }
    }
}
