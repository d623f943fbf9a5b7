namespace Artwork;

/// <summary>Resource sites: farms (1), sawmills (2), quarries (3), iron mines (4) and gold mines (5).</summary>
/// <remarks>They grow with their level, from 1 to 5.</remarks>
internal sealed class Works : Model
{
    private const int KindCount = 5;
    private const int LevelCount = 5;

    private static readonly Vector3 s_woodColor = new(0.55f, 0.4f, 0.26f);
    private static readonly Vector3 s_rockColor = new(0.62f, 0.58f, 0.53f);

    private bool IsSnowy => Season == Season.Winter;

    protected override IEnumerable<(string Name, MeshBuilder Mesh)> Build()
    {
        for (var kind = 1; kind <= KindCount; kind++)
        {
            for (var level = 1; level <= LevelCount; level++)
                yield return ($"{kind}_{level}", BuildMesh(kind, level));
        }
    }

    public MeshBuilder BuildMesh(int kind, int level)
    {
        var mesh = new MeshBuilder(kind) { SnowOnLeaves = IsSnowy ? 0.6f : 0 };
        switch (kind)
        {
            case 1:
                AddFarm(mesh, level);
                break;
            case 2:
                AddSawmill(mesh, level);
                break;
            case 3:
                AddQuarry(mesh, level);
                break;
            default:
                AddMine(mesh, level, oreColor: kind == 4 ? new Vector3(0.44f, 0.3f, 0.26f) : new Vector3(0.98f, 0.78f, 0.25f));
                break;
        }

        if (IsSnowy)
            mesh.AddSnow(0.5f);
        mesh.AddShadow();
        return mesh;
    }

    /// <summary>Adds a windmill, a barn and sheaves on the stubble field.</summary>
    private void AddFarm(MeshBuilder mesh, int level)
    {
        var foot = new Vector3(-1.1f, 0, 0.7f);
        mesh.AddCone(foot, 0.62f, 0.42f, 1.9f, 8, new Vector3(0.92f, 0.88f, 0.78f));
        mesh.AddCone(foot + new Vector3(0, 1.9f, 0), 0.52f, 0, 0.6f, 8, new Vector3(0.62f, 0.3f, 0.2f));
        AddSails(mesh, foot + new Vector3(0, 1.85f, -0.55f));
        mesh.AddHouse(new Vector3(1.1f, 0, 0.9f), new Vector3(1.9f, 0.85f, 1.1f), 0.2f, House.Thatch);
        for (var i = 0; i < 3 + level * 2; i++)
        {
            var position = new Vector3(-1.9f + i % 5 * 0.85f, 0, -0.7f - i / 5 * 0.8f);
            var straw = IsSnowy ? new Vector3(0.7f, 0.62f, 0.46f) : new Vector3(0.9f, 0.74f, 0.34f);
            mesh.AddCone(position, 0.3f, 0.06f, 0.55f, 6, straw * mesh.Random(0.9f, 1.08f));
        }
    }

    /// <summary>Adds four sails that face the camera.</summary>
    private static void AddSails(MeshBuilder mesh, Vector3 hub)
    {
        for (var i = 0; i < 4; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.PI / 2 + 0.5f);
            var (direction, side) = (new Vector3(cos, sin, 0), new Vector3(-sin, cos, 0) * 0.34f);
            var (inner, outer) = (hub + direction * 0.25f, hub + direction * 1.45f);
            mesh.Add(inner, outer, outer + side, -Vector3.UnitZ, new Vector3(0.95f, 0.92f, 0.84f));
            mesh.Add(inner, outer + side, inner + side, -Vector3.UnitZ, new Vector3(0.87f, 0.82f, 0.72f));
        }
    }

    /// <summary>Adds a wooden shed, piles of logs and tree stumps.</summary>
    private static void AddSawmill(MeshBuilder mesh, int level)
    {
        mesh.AddHouse(new Vector3(-0.9f, 0, 0.9f), new Vector3(2.1f, 0.9f, 1.2f), 0, House.Timber);
        for (var pile = 0; pile < 1 + (level + 1) / 2; pile++)
        {
            var position = new Vector3(1.3f - pile * 1.5f, 0, -0.6f - pile % 2 * 0.5f);
            for (var i = 0; i < 6; i++)
            {
                // Three logs at the bottom, two above them, and one on top.
                var (row, column) = i < 3 ? (0, i) : i < 5 ? (1, i - 3) : (2, 0);
                var spot = position + new Vector3(0, row * 0.26f, (column + row * 0.5f) * 0.3f);
                mesh.AddBox(spot, new Vector3(1.3f, 0.26f, 0.26f), 0, new Vector3(0.74f, 0.55f, 0.35f) * mesh.Random(0.85f, 1.1f));
            }
        }

        for (var i = 0; i < 7; i++)
            mesh.AddCone(new Vector3(mesh.Random(-2.8f, 2.8f), 0, mesh.Random(-2.2f, -1.5f)), 0.17f, 0.15f, 0.22f, 6, s_woodColor);
    }

    /// <summary>Adds steps cut into a ledge, blocks of stone and a crane.</summary>
    private static void AddQuarry(MeshBuilder mesh, int level)
    {
        for (var i = 0; i < 3; i++)
        {
            var size = new Vector3(4.6f - i * 0.9f, 0.55f + i * 0.6f, 0.85f);
            mesh.AddBox(new Vector3(0, 0, 0.4f + i * 0.75f), size, mesh.Random(-0.05f, 0.05f), s_rockColor * (0.88f + i * 0.08f));
        }

        for (var i = 0; i < 4 + level * 2; i++)
        {
            var position = new Vector3(-2 + i % 6 * 0.75f, 0, -0.6f - i / 6 * 0.65f);
            var size = new Vector3(0.5f, 0.34f, 0.42f) * mesh.Random(0.85f, 1.15f);
            mesh.AddBox(position, size, mesh.Random(-0.3f, 0.3f), s_rockColor * mesh.Random(1.05f, 1.25f));
        }

        mesh.AddBox(new Vector3(1.7f, 0, -0.1f), new Vector3(0.16f, 2.1f, 0.16f), 0, s_woodColor);
        mesh.AddBox(new Vector3(1.1f, 2, -0.1f), new Vector3(1.7f, 0.14f, 0.14f), 0, s_woodColor);
        mesh.AddBox(new Vector3(0.4f, 1.2f, -0.1f), new Vector3(0.05f, 0.8f, 0.05f), 0, s_woodColor * 0.6f);
        mesh.AddBox(new Vector3(0.4f, 0.95f, -0.1f), new Vector3(0.4f, 0.28f, 0.34f), 0, s_rockColor * 1.2f);
    }

    /// <summary>Adds a timbered entrance into a rocky hill, and heaps of ore with a cart.</summary>
    private static void AddMine(MeshBuilder mesh, int level, Vector3 oreColor)
    {
        mesh.AddStone(new Vector3(0, 0.3f, 1), new Vector3(2.3f, 1.9f, 1.5f), s_rockColor, 0.16f);
        mesh.AddStone(new Vector3(1.7f, 0.1f, 0.8f), new Vector3(1.3f, 1.1f, 1), s_rockColor * 0.92f, 0.2f);
        mesh.AddStone(new Vector3(-1.8f, 0.1f, 0.9f), new Vector3(1.2f, 0.9f, 1), s_rockColor * 1.04f, 0.2f);
        var door = new Vector3(0, 0, -0.45f);
        mesh.AddBox(door, new Vector3(0.95f, 1.05f, 0.5f), 0, new Vector3(0.1f, 0.08f, 0.08f));
        foreach (var side in (ReadOnlySpan<float>)[-0.55f, 0.55f])
            mesh.AddBox(door + new Vector3(side, 0, -0.2f), new Vector3(0.18f, 1.15f, 0.2f), 0, s_woodColor);
        mesh.AddBox(door + new Vector3(0, 1.12f, -0.2f), new Vector3(1.5f, 0.18f, 0.24f), 0, s_woodColor * 1.1f);
        foreach (var side in (ReadOnlySpan<float>)[-0.2f, 0.2f])
            mesh.AddBox(new Vector3(side, 0, -1.5f), new Vector3(0.07f, 0.08f, 1.9f), 0, new Vector3(0.4f, 0.4f, 0.42f));
        mesh.AddBox(new Vector3(0, 0.1f, -1.6f), new Vector3(0.62f, 0.36f, 0.8f), 0, s_woodColor * 0.85f);
        mesh.AddStone(new Vector3(0, 0.5f, -1.6f), new Vector3(0.3f, 0.2f, 0.38f), oreColor * 1.1f, 0.2f);
        for (var i = 0; i < 2 + level; i++)
        {
            var position = new Vector3((i % 2 * 2 - 1) * (1 + i / 2 * 0.62f), 0.05f, -1.2f - i % 3 * 0.35f);
            mesh.AddStone(position, new Vector3(0.42f, 0.34f, 0.4f), oreColor * mesh.Random(0.85f, 1.15f), 0.25f);
        }
    }
}
