using Artwork.Maps;

namespace Artwork;

/// <summary>Cities in four sizes: village (1), town (2), walled city (3) and capital (4).</summary>
internal sealed class Cities : Model
{
    public const int LevelCount = 4;

    /// <summary>
    /// The distance from the middle of a street to the center of the houses beside it. Streets lead in the four cardinal directions.
    /// </summary>
    private const float HouseRoadDistance = 1.05f;

    /// <summary>The distance between the centers of two houses, along a ring and across rings.</summary>
    private const float HouseSpacing = 1.36f;
    private const float RingSpacing = 1.22f;

    /// <summary>The fraction of plots with a garden instead of a house.</summary>
    private const float GardenFraction = 0.14f;

    /// <summary>One gate for each side and corner of the map square, where a road can arrive.</summary>
    private const int GateCount = RoadShape.DirectionCount;

    // Relative to the center of a walled city. Houses keep their distance.
    private static readonly Vector3 s_churchPosition = new(3, 0, -2.9f);
    private static readonly Vector3 s_marketPosition = new(-3, 0, -2.9f);

    private static readonly Vector3 s_slateColor = new(0.3f, 0.41f, 0.55f);
    private static readonly Vector3 s_arrowSlitColor = new(0.2f, 0.2f, 0.24f);
    private static readonly Vector3 s_flagColor = new(0.78f, 0.16f, 0.13f);

    /// <summary>The radius of a city in world units: up to its walls or, if it has none, up to the gardens around it.</summary>
    public static float GetRadius(int level) => level switch { 1 => 8.1f, 2 => 8.4f, _ => 2.6f + level * 1.3f };

    public MeshBuilder BuildMesh(int level)
    {
        var city = new MeshBuilder(level);
        city.Add(level <= 2 ? new VillageBuilder(Season, isTown: level == 2).BuildMesh() : BuildWalledCity(level),
            Vector3.Zero, 0, GetHouseScale(level));
        city.AddShadow();
        city.CullHiddenTriangles();
        return city;
    }

    protected override IEnumerable<(string Name, MeshBuilder Mesh)> Build()
    {
        for (var level = 1; level <= LevelCount; level++)
            yield return ($"1_{level}", BuildMesh(level));
    }

    /// <summary>Smaller towns have larger houses. Otherwise villages would hardly be visible on the map.</summary>
    private static float GetHouseScale(int level) => level switch { 1 => 1.35f, 2 => 1.15f, _ => 1 };

    private MeshBuilder BuildWalledCity(int level)
    {
        var mesh = new MeshBuilder(level);
        var radius = GetRadius(level);
        var gardens = AddHouses(mesh, level == 3 ? 2.9f : 3.3f, radius - 1.25f);
        AddWall(mesh, radius, level == 3 ? GateCount : 2 * GateCount);
        AddCastle(mesh, level == 3 ? 0.95f : 1.2f);
        mesh.AddChurch(s_churchPosition, 1.1f);
        AddTrees(mesh, gardens, radius, level * 3);
        var isSnowy = Season == Season.Winter;
        if (isSnowy)
            mesh.AddSnow(0.8f);
        for (var i = 0; i < 4; i++)
        {
            var offset = new Vector3(i % 2 * 1.1f - 0.55f, 0, i / 2 * 1.1f - 0.55f);
            mesh.Add(Market.BuildStall(i % 3, isSnowy), s_marketPosition + offset, 0, 0.3f);
        }

        AddGround(mesh, radius + 1.6f);
        return mesh;
    }

    /// <summary>Adds trees in the gardens, and around the city between the roads to its gates.</summary>
    private void AddTrees(MeshBuilder mesh, List<Vector3> gardens, float radius, int count)
    {
        var trees = new Trees { Season = Season };
        foreach (var garden in gardens)
            mesh.Add(trees.BuildDeciduousTree((int)(garden.X * 100)), garden, garden.X, mesh.Random(0.26f, 0.32f));
        for (var i = 0; i < count; i++)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau / GateCount * (i * 3 + mesh.Random(0.25f, 0.75f)));
            mesh.Add(
                trees.BuildDeciduousTree(i), new Vector3(cos, 0, sin) * (radius + mesh.Random(0.75f, 1.4f)), i, mesh.Random(0.26f, 0.34f));
        }
    }

    /// <summary>Adds trampled earth, which fades into the surroundings.</summary>
    private void AddGround(MeshBuilder mesh, float radius)
    {
        const int sides = 24;
        var surface = mesh.CreateSurfaceId();
        var tint = Season == Season.Winter ? new Vector3(0.84f, 0.84f, 0.84f) : new Vector3(0.7f, 0.65f, 0.46f);
        for (var i = 0; i < sides; i++)
        {
            mesh.AddDecalTriangle(At(i, 0), At(i, 0.66f), At(i + 1, 0.66f));
            mesh.AddDecalTriangle(At(i, 0.66f), At(i + 1, 0.66f), At(i + 1, 1));
            mesh.AddDecalTriangle(At(i, 0.66f), At(i + 1, 1), At(i, 1));
        }

        MeshBuilder.Vertex At(int side, float t)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * (side % sides) / sides);
            var distance = t * radius * (1 + 0.07f * MathF.Sin(side % sides * 2.6f));
            return new MeshBuilder.Vertex(new Vector3(cos * distance, 0.02f, sin * distance), tint, 0, t < 1 ? 0 : 1, surface);
        }
    }

    /// <summary>Adds houses in rings around the center, with lanes between the rings. Returns the positions of the gardens.</summary>
    /// <remarks>The four streets stay free.</remarks>
    private static List<Vector3> AddHouses(MeshBuilder mesh, float minDistance, float maxDistance)
    {
        var gardens = new List<Vector3>();
        var rings = (int)MathF.Round((maxDistance - minDistance) / RingSpacing);
        for (var ring = 0; ring <= rings; ring++)
        {
            var distance = float.Lerp(minDistance, maxDistance, rings == 0 ? 0 : (float)ring / rings);
            var first = MathF.Asin(HouseRoadDistance / distance);
            var count = Math.Max(1, (int)((MathF.PI / 2 - 2 * first) * distance / HouseSpacing) + 1);
            for (var i = 0; i < 4 * count; i++)
            {
                var t = count == 1 ? 0.5f : i % count / (count - 1f);
                var angle = MathF.PI / 2 * (i / count) + float.Lerp(first, MathF.PI / 2 - first, t);
                var position = new Vector3(MathF.Cos(angle), 0, MathF.Sin(angle)) * (distance + mesh.Random(-0.05f, 0.05f));
                if (Vector3.Distance(position, s_churchPosition) < 1.75f || Vector3.Distance(position, s_marketPosition) < 1.5f)
                    continue;

                if (t is > 0 and < 1 && mesh.Random(0, 1) < GardenFraction)
                {
                    gardens.Add(position);
                    continue;
                }

                var size = new Vector3(mesh.Random(0.92f, 1.08f), mesh.Random(0.55f, 1), mesh.Random(0.66f, 0.76f));
                var house = mesh.Random(0, 1) < 0.14f ? House.Slate : House.Tiles;
                mesh.AddHouse(position, size, -angle - MathF.PI / 2 + mesh.Random(-0.05f, 0.05f), house);
            }
        }

        return gardens;
    }

    /// <summary>Adds a ring of walls with battlements, towers at the corners, and a gate wherever a road can arrive.</summary>
    private static void AddWall(MeshBuilder mesh, float radius, int cornerCount)
    {
        const float height = 0.95f;
        for (var i = 0; i < cornerCount; i++)
        {
            var (here, next) = (Corner(i), Corner(i + 1));
            var (offset, angle) = (next - here, -MathF.Atan2(next.Z - here.Z, next.X - here.X));
            mesh.AddBox((here + next) / 2, new Vector3(offset.Length(), height, 0.36f), angle, House.StoneColor);
            var merlons = (int)(offset.Length() / 0.5f);
            for (var j = 1; j < merlons; j++)
                mesh.AddBox(here + offset * j / merlons + new Vector3(0, height, 0),
                    new Vector3(0.26f, 0.2f, 0.36f), angle, House.StoneColor * 1.06f);
            AddTower(mesh, here, 0.5f, 1.45f);
        }

        var wallDistance = radius * MathF.Cos(MathF.PI / cornerCount);
        for (var gate = 0; gate < GateCount; gate++)
        {
            var angle = MathF.Tau * gate / GateCount;
            var (direction, rotation) = (new Vector3(MathF.Cos(angle), 0, MathF.Sin(angle)), MathF.PI / 2 - angle);
            mesh.AddBox(direction * (wallDistance + 0.1f), new Vector3(1.2f, 1.3f, 0.66f), rotation, House.StoneColor * 1.04f);
            mesh.AddRoof(direction * (wallDistance + 0.1f) + new Vector3(0, 1.3f, 0),
                new Vector3(1.26f, 0.5f, 0.84f), rotation, s_slateColor, gableColor: House.StoneColor);
            mesh.AddBox(direction * (wallDistance + 0.2f), new Vector3(0.72f, 0.85f, 0.6f), rotation, new Vector3(0.25f, 0.19f, 0.15f));
        }

        Vector3 Corner(int i)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * (i + 0.5f) / cornerCount);
            return new Vector3(cos, 0, sin) * radius;
        }
    }

    private static void AddTower(MeshBuilder mesh, Vector3 baseCenter, float radius, float height)
    {
        mesh.AddCone(baseCenter, radius, radius * 0.92f, height, 8, House.StoneColor, omitTop: true);
        mesh.AddCone(baseCenter + new Vector3(0, height * 0.9f, 0), radius * 0.95f, radius * 1.12f, height * 0.1f, 8,
            House.StoneColor * 0.86f, omitTop: true);
        mesh.AddSpire(baseCenter + new Vector3(0, height, 0), radius * 1.3f, radius * 2.1f, s_slateColor);
        for (var floor = 0.35f; floor < 0.8f; floor += 0.5f / height)
            mesh.AddPanel(baseCenter + new Vector3(0, height * floor, -radius), 0.08f, 0.2f, -Vector3.UnitZ, s_arrowSlitColor);
    }

    /// <summary>Adds a keep between four towers on a mound, with flags.</summary>
    private static void AddCastle(MeshBuilder mesh, float size)
    {
        mesh.AddCone(Vector3.Zero, 2 * size, 1.85f * size, 0.45f, 16, new Vector3(0.7f, 0.66f, 0.57f));
        var floor = new Vector3(0, 0.45f, 0);
        mesh.AddHouse(floor, new Vector3(1.7f, 1.9f, 1.3f) * size, 0, House.Keep);
        for (var i = 0; i < 4; i++)
        {
            var position = floor + new Vector3((i % 2 * 2 - 1) * 1.05f, 0, (i / 2 * 2 - 1) * 0.85f) * size;
            var height = (i < 2 ? 2.2f : 3) * size;
            AddTower(mesh, position, 0.42f * size, height);
            AddFlag(mesh, position + new Vector3(0, height + 0.8f * size, 0));
        }
    }

    private static void AddFlag(MeshBuilder mesh, Vector3 top)
    {
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            mesh.Add(top, top + new Vector3(0, 0.42f, 0), top + new Vector3(0.75f, 0.22f, 0), new Vector3(0, 0, side), s_flagColor);
    }
}
