/*
 * Builds one mesh for each city size and three for events, and yields them under fixed names. Each
 * builder fills its own mesh around the origin, mostly by placing parts on circles, and adds the
 * shadow after the last part. Cities derive their radius, house count, wall and tower heights from
 * the size alone, so a new size needs no further data.
 */
namespace Artwork;

/// <summary>Models on the overview map: cities of each size, and a camp, a caravan and a shrine for events along the roads.</summary>
internal sealed class Landmarks : Model
{
    private static readonly Vector3 s_stoneColor = new(0.85f, 0.8f, 0.7f);
    private static readonly Vector3 s_slateColor = new(0.3f, 0.42f, 0.58f);
    private static readonly Vector3 s_earthColor = new(0.74f, 0.66f, 0.48f);
    private static readonly Vector3 s_tentColor = new(0.8f, 0.2f, 0.15f);

    /// <summary>This material adds snow in winter.</summary>
    protected override string Material => "Landmark";

    protected override IEnumerable<(string Name, MeshBuilder Mesh)> Build()
    {
        for (var size = 1; size <= Cities.LevelCount; size++)
            yield return ($"City_{size}", BuildCity(size));
        yield return ("Camp", BuildCamp());
        yield return ("Caravan", BuildCaravan());
        yield return ("Shrine", BuildShrine());
    }

    /// <summary>Houses around a tower. From size 2 on they have a wall; the largest city also has a castle.</summary>
    private static MeshBuilder BuildCity(int size)
    {
        var mesh = new MeshBuilder(size);
        var radius = 0.8f + 0.36f * size;
        House[] houses = [House.Tiles, House.Thatch, House.Slate, House.Tiles];
        // Size 1 has 6 houses within a radius of 1.16, and size 2 has 9 within 1.52.
        var count = 3 + 3 * size;
        for (var i = 0; i < count; i++)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * i / count + 0.4f);
            // Houses alternate between 0.52 and 0.72 of the radius, which keeps their centers
            // inside the wall. With an odd count, as for size 2, the first and last house are
            // neighbors on the inner ring.
            var distance = radius * (0.52f + 0.2f * (i % 2));
            mesh.AddHouse(new Vector3(cos, 0, sin) * distance, new Vector3(0.52f, 0.3f, 0.36f),
                MathF.Tau * (i % 3) / 6, houses[i % houses.Length]);
        }

        if (size >= 2)
            AddWall(mesh, radius, 4 + size);
        var height = 0.7f + 0.32f * size;
        AddTower(mesh, Vector3.Zero, 0.22f + 0.05f * size, height);
        // The size is part of the loop condition, so smaller cities get none of these towers. The
        // remainder and quotient of i give the four corners of a square, 0.55 from the center
        // along each axis.
        for (var i = 0; i < 4 && size == Cities.LevelCount; i++)
            AddTower(mesh, new Vector3(i % 2 - 0.5f, 0, i / 2 - 0.5f) * 1.1f, 0.2f, height * 0.72f);
        mesh.AddLargeShadow();
        return mesh;
    }

    /// <summary>Adds a wall and a floor. The floor is needed since the models are so large that they cover rivers and lakes.</summary>
    private static void AddWall(MeshBuilder mesh, float radius, int towerCount)
    {
        for (var i = 0; i < towerCount; i++)
        {
            // The last step asks for the corner at towerCount, which is a full turn after corner 0
            // and so closes the ring.
            var (here, next) = (At(i), At(i + 1));
            var offset = next - here;
            mesh.Add(new Vector3(0, 0.1f, 0), here with { Y = 0.1f }, next with { Y = 0.1f }, Vector3.UnitY, s_earthColor);
            // The wall runs along the box's X axis. The angle is negated because Atan2 measures
            // from X towards Z, while a positive turn about the Y axis goes the other way.
            mesh.AddBox((here + next) / 2, new Vector3(offset.Length(), 0.3f, 0.12f), -MathF.Atan2(offset.Z, offset.X), s_stoneColor);
            // Places only the tower at the start of this section; the one at its end belongs to
            // the next step. It rises above the wall, 0.48 against 0.3, and hides the joint.
            mesh.AddCone(here, 0.15f, 0.14f, 0.48f, 6, s_stoneColor * 0.95f);
        }

        Vector3 At(int i)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * (i + 0.5f) / towerCount);
            return new Vector3(cos, 0, sin) * radius;
        }
    }

    private static void AddTower(MeshBuilder mesh, Vector3 baseCenter, float radius, float height)
    {
        mesh.AddCone(baseCenter, radius, radius * 0.9f, height, 8, s_stoneColor);
        // The roof starts at the top of the shaft and is wider, so it overhangs. For a radius of
        // 0.2 it is 0.27 wide at its base and 0.48 high.
        mesh.AddCone(baseCenter + new Vector3(0, height, 0), radius * 1.35f, 0, radius * 2.4f, 8, s_slateColor);
    }

    /// <summary>Tents of robbers around a fire.</summary>
    private static MeshBuilder BuildCamp()
    {
        var mesh = new MeshBuilder(11);
        for (var i = 0; i < 3; i++)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * i / 3);
            mesh.AddCone(new Vector3(cos, 0, sin) * 0.62f, 0.44f, 0, 0.8f, 6, i == 0 ? s_tentColor : new Vector3(0.72f, 0.6f, 0.42f));
        }

        mesh.AddCone(Vector3.Zero, 0.16f, 0, 0.4f, 5, new Vector3(1, 0.62f, 0.2f));
        mesh.AddLargeShadow();
        return mesh;
    }

    /// <summary>Wagons with white covers.</summary>
    private static MeshBuilder BuildCaravan()
    {
        var mesh = new MeshBuilder(12);
        for (var i = 0; i < 3; i++)
        {
            // Centers the three wagons at -0.8, 0 and 0.8, and moves the middle one aside by 0.22
            // so that the line looks less rigid.
            var position = new Vector3(i * 0.8f - 0.8f, 0, i % 2 * 0.22f);
            mesh.AddBox(position + new Vector3(0, 0.1f, 0), new Vector3(0.58f, 0.2f, 0.36f), 0.2f, new Vector3(0.5f, 0.33f, 0.2f));
            // The cover sits at 0.3, where the wagon's box ends: it starts at 0.1 and is 0.2 high.
            // Change these together.
            mesh.AddRoof(position + new Vector3(0, 0.3f, 0), new Vector3(0.6f, 0.32f, 0.42f), 0.2f, new Vector3(0.96f, 0.93f, 0.85f));
        }

        mesh.AddLargeShadow();
        return mesh;
    }

    /// <summary>A circle of standing stones.</summary>
    private static MeshBuilder BuildShrine()
    {
        var mesh = new MeshBuilder(13);
        for (var i = 0; i < 7; i++)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * i / 7);
            // Each stone is turned by its own angle on the circle, negated as for the city wall,
            // so that all have the same side towards the center.
            mesh.AddBox(new Vector3(cos, 0, sin) * 0.75f, new Vector3(0.24f, mesh.Random(0.5f, 0.95f), 0.17f), -MathF.Tau * i / 7,
                new Vector3(0.66f, 0.68f, 0.68f));
        }

        mesh.AddCone(Vector3.Zero, 0.3f, 0.26f, 0.22f, 8, new Vector3(0.4f, 0.66f, 0.78f));
        mesh.AddLargeShadow();
        return mesh;
    }
}
