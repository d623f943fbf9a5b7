/*
 * Builds one model for each city level out of boxes, roofs and cones. Raise sets the size from the
 * level and puts the parts together: houses for all, a tower for level 2, a wall and a keep from
 * level 3 on. It finishes the buildings with snow and shadow before it joins them to the ground,
 * so the ground gets neither.
 */
namespace ContentBuilder;

/// <summary>Cities by level: 1 village, 2 town, 3 walled city, 4 capital.</summary>
internal sealed class Cities : Model
{
    private static readonly Vector3 s_stone = new(0.72f, 0.68f, 0.6f);
    private static readonly Vector3 s_plaster = new(0.9f, 0.84f, 0.72f);
    private static readonly Vector3[] s_roofs = [new(0.72f, 0.34f, 0.22f), new(0.62f, 0.3f, 0.22f), new(0.8f, 0.46f, 0.26f)];

    protected override IEnumerable<(string Name, Solid Solid)> Build()
    {
        for (var level = 1; level <= 4; level++)
            yield return ($"1_{level}", Raise(level));
    }

    private Solid Raise(int level)
    {
        var solid = new Solid(level);
        // Levels 1 to 4 reach 3.9, 5.2, 6.5 and 7.8, with 13, 20, 27 and 34 places for houses.
        var reach = 2.6f + level * 1.3f;
        AddHouses(solid, 6 + level * 7, reach - 0.6f, keepsMiddleFree: level > 1);
        if (level == 2)
            AddTower(solid, Vector3.Zero, 0.7f, 3);
        if (level >= 3)
        {
            AddWall(solid, reach, level + 3);
            AddKeep(solid, level - 2);
        }

        if (Season == Season.Winter)
            solid.LetSnow(0.7f);
        solid.AddShadow();
        var ground = new Solid(0);
        AddGround(ground, reach + 1.6f);
        ground.Add(solid, Vector3.Zero);
        return ground;
    }

    /// <summary>Trodden earth that fades into the land.</summary>
    private void AddGround(Solid solid, float reach)
    {
        const int sides = 24;
        var tint = Season == Season.Winter ? new Vector3(0.76f, 0.74f, 0.7f) : new Vector3(0.68f, 0.57f, 0.41f);
        for (var i = 0; i < sides; i++)
        {
            solid.AddFlat(At(i, 0), At(i, 0.7f), At(i + 1, 0.7f));
            solid.AddFlat(At(i, 0.7f), At(i + 1, 0.7f), At(i + 1, 1));
            solid.AddFlat(At(i, 0.7f), At(i + 1, 1), At(i, 1));
        }

        Solid.Corner At(int side, float part)
        {
            // The remainder makes side 24 the same as side 0. Without it, the uneven edge would
            // not close.
            var (sin, cos) = MathF.SinCos(MathF.Tau * side / sides);
            // The edge swings by up to 8 percent, so that the patch isn't a plain circle.
            var away = part * reach * (1 + 0.08f * MathF.Sin(side % sides * 2.6f));
            return new Solid.Corner(new Vector3(cos * away, 0.04f, sin * away), tint, 0, part < 1 ? 0 : 1);
        }
    }

    private static void AddHouses(Solid solid, int count, float reach, bool keepsMiddleFree)
    {
        for (var i = 0; i < count; i++)
        {
            // Turning by 2.4 radians each time, while the distance grows with the root, spreads
            // the houses evenly over the disc without visible rows.
            var (sin, cos) = MathF.SinCos(i * 2.4f);
            var away = MathF.Sqrt((i + 0.5f) / count) * reach;
            // Leaves room for the tower or keep. At level 2 the first two places, 0.73 and 1.26
            // from the middle, are skipped and the third, at 1.63, is built, which makes 18
            // houses.
            if (keepsMiddleFree && away < 1.6f)
                continue;

            var place = new Vector3(cos, 0, sin) * away;
            var turn = MathF.Atan2(cos, sin) + solid.Random(-0.3f, 0.3f);
            var size = new Vector3(solid.Random(0.9f, 1.25f), solid.Random(0.5f, 0.75f), solid.Random(0.65f, 0.85f));
            solid.AddBox(place, size, turn, s_plaster * solid.Random(0.9f, 1.05f));
            solid.AddRoof(place + new Vector3(0, size.Y, 0), size * new Vector3(1.15f, 0.8f, 1.25f), turn, s_roofs[i % s_roofs.Length] * solid.Random(0.9f, 1.1f));
        }
    }

    private static void AddWall(Solid solid, float reach, int corners)
    {
        for (var i = 0; i < corners; i++)
        {
            // After the last corner comes the first again, which closes the ring. Each corner gets
            // its tower once, over the joint of two walls.
            var (here, next) = (Corner(i), Corner(i + 1));
            var way = next - here;
            // The box is as long as the way between the corners, and the angle lays this length
            // along it.
            solid.AddBox((here + next) / 2, new Vector3(way.Length(), 0.95f, 0.34f), -MathF.Atan2(way.Z, way.X), s_stone);
            AddTower(solid, here, 0.52f, 1.5f);
        }

        Vector3 Corner(int i) => new Vector3(MathF.Cos(MathF.Tau * i / corners), 0, MathF.Sin(MathF.Tau * i / corners)) * reach;
    }

    private static void AddTower(Solid solid, Vector3 foot, float radius, float height)
    {
        solid.AddCone(foot, radius, radius * 0.9f, height, 8, s_stone);
        // The roof starts where the shaft ends and is wider than it. A wall tower of 1.5 thus
        // rises to about 2.49.
        solid.AddCone(foot + new Vector3(0, height, 0), radius * 1.2f, 0, radius * 1.9f, 8, new Vector3(0.3f, 0.4f, 0.52f));
    }

    private static void AddKeep(Solid solid, int size)
    {
        // Gives 1 for level 3 and 1.2 for level 4. It scales both sizes and places, so the towers
        // stay at the keep's corners.
        var grow = 0.8f + size * 0.2f;
        solid.AddBox(Vector3.Zero, new Vector3(2, 2, 1.6f) * grow, 0, s_stone * 1.06f);
        solid.AddRoof(new Vector3(0, 2 * grow, 0), new Vector3(2.2f, 1, 1.8f) * grow, 0, new Vector3(0.3f, 0.4f, 0.52f));
        foreach (var side in (ReadOnlySpan<float>)[-1.1f, 1.1f])
            AddTower(solid, new Vector3(side, 0, 0.7f) * grow, 0.5f * grow, 3.1f * grow);
    }
}
