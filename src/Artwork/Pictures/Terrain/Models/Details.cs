/*
 * Builds nine patches of plants, stones, fields and houses, which change with the season through
 * IsWhite, GrassColor and the crops. Each builder fills a Solid with the ground at height 0,
 * drawing its random numbers from that same Solid. Grass is also the base on which Flowers,
 * Undergrowth and DesertPlants add their own shapes. Build sends every patch through Lower last,
 * which adds snow in winter and moves it down.
 */
namespace Artwork;

/// <summary>
/// Patches of small objects on the ground: 1 flowers, 2 boulders, 3 tall grass, 4 and 8 fields, 5 reeds, 6 undergrowth, 7 a hamlet, 9
/// desert plants.
/// </summary>
internal sealed partial class Details : Model
{
    /// <summary>The height above the ground at which the game places details.</summary>
    private const float Lifted = 0.3f;

    /// <summary>The sway of grass and flowers. At 1, the shader lights them like the ground.</summary>
    private const float Blade = 1;

    private bool IsWhite => Season == Season.Winter;

    private Vector3 GrassColor => Season switch
    {
        Season.Autumn => new Vector3(0.78f, 0.68f, 0.34f),
        Season.Winter => new Vector3(0.72f, 0.68f, 0.52f),
        Season.Summer => new Vector3(0.56f, 0.68f, 0.3f),
        _ => new Vector3(0.54f, 0.72f, 0.32f),
    };

    protected override IEnumerable<(string Name, Solid Solid)> Build()
    {
        yield return ("1_0", Lower(Flowers()));
        yield return ("2_0", Lower(Boulders()));
        yield return ("3_0", Lower(Grass(3, 70, 4.2f, 0.4f, 0.9f, GrassColor)));
        // Fields draw their own winter in AddParcel, so Lower must not put snow on them as well.
        yield return ("4_0", Lower(Field(4), snow: 0));
        yield return ("5_0", Lower(Grass(5, 46, 2.2f, 0.9f, 1.7f, IsWhite ? new Vector3(0.74f, 0.66f, 0.48f) : new Vector3(0.6f, 0.63f, 0.33f))));
        yield return ("6_0", Lower(Undergrowth()));
        yield return ("7_0", Lower(Hamlet()));
        yield return ("8_0", Lower(Field(5), snow: 0));
        yield return ("9_0", Lower(DesertPlants()));
    }

    /// <param name="snow">The amount of snow on the objects in winter.</param>
    private Solid Lower(Solid solid, float snow = 0.6f)
    {
        // Snow is laid while the patch still has its ground at 0, before it is moved.
        if (IsWhite && snow > 0)
            solid.LetSnow(snow);
        // The shift cancels the height at which the game places details: a foot at 0 goes to -0.3
        // and comes back to 0 in the game.
        var lowered = new Solid(0);
        lowered.Add(solid, new Vector3(0, -Lifted, 0));
        return lowered;
    }

    /// <summary>
    /// Groups of flowers, each with one color. In autumn only dry stalks are left, and in winter they stick out of the snow.
    /// </summary>
    private Solid Flowers()
    {
        var solid = Grass(1, 44, 3.8f, 0.25f, 0.5f, GrassColor);
        // This relies on the order of the seasons, in which autumn and winter come after summer.
        if (Season > Season.Summer)
            return solid;

        ReadOnlySpan<Vector3> colors = Season == Season.Spring
            ? [new(1, 0.98f, 0.9f), new(0.97f, 0.7f, 0.78f), new(1, 0.88f, 0.36f), new(0.72f, 0.62f, 0.95f)]
            : [new(0.93f, 0.3f, 0.2f), new(1, 0.96f, 0.85f), new(1, 0.8f, 0.25f), new(0.5f, 0.5f, 0.92f)];
        // Nine groups share four colors in turn, so the first color gets three groups and the
        // others two.
        for (var group = 0; group < 9; group++)
        {
            var middle = PlaceIn(solid, 3.4f);
            for (var i = 0; i < 9; i++)
            {
                // The heights match the 0.25 to 0.5 of the grass above, which keeps the blossoms
                // level with the tips of the blades.
                var place = middle + new Vector3(solid.Random(-0.9f, 0.9f), solid.Random(0.25f, 0.5f), solid.Random(-0.7f, 0.7f));
                var color = colors[group % colors.Length] * solid.Random(0.88f, 1);
                var (left, right) = (place + new Vector3(-0.13f, 0, -0.08f), place + new Vector3(0.13f, 0, -0.08f));
                // A blossom is a single triangle, almost flat and turned upwards, with the same
                // sway as the grass.
                solid.Add(left, place + new Vector3(0, 0.03f, 0.16f), right, Vector3.UnitY, color, Blade);
            }
        }

        return solid;
    }

    private Solid Boulders()
    {
        var solid = new Solid(2);
        for (var i = 0; i < 9; i++)
        {
            var size = i == 0 ? 1.1f : solid.Random(0.18f, 0.6f);
            // The first boulder is the large one in the middle; the others are scattered around
            // it, and may touch it.
            var place = i == 0 ? Vector3.Zero : PlaceIn(solid, 2.6f);
            var tint = new Vector3(0.63f, 0.6f, 0.55f) * solid.Random(0.85f, 1.1f);
            solid.AddStone(place + new Vector3(0, size * 0.2f, 0), new Vector3(size, size * 0.72f, size * 0.85f), tint, 0.3f);
        }

        solid.AddShadow();
        return solid;
    }

    private Solid Undergrowth()
    {
        var solid = Grass(6, 30, 2.4f, 0.3f, 0.7f, IsWhite ? GrassColor : new Vector3(0.4f, 0.56f, 0.24f));
        // These shapes have fixed places, so another seed for the grass moves only the tufts
        // around them.
        solid.AddBox(new Vector3(0, 0, 0), new Vector3(2.6f, 0.36f, 0.38f), 0.4f, new Vector3(0.42f, 0.32f, 0.24f));
        solid.AddBox(new Vector3(0.5f, 0.1f, 0.3f), new Vector3(0.8f, 0.16f, 0.16f), 1.4f, new Vector3(0.38f, 0.29f, 0.22f));
        solid.AddStone(new Vector3(-1.4f, 0.1f, 0.8f), new Vector3(0.5f, 0.34f, 0.42f), new Vector3(0.52f, 0.56f, 0.44f), 0.3f);
        solid.AddShadow();
        return solid;
    }

    private Solid DesertPlants()
    {
        var solid = Grass(9, 26, 3, 0.2f, 0.5f, new Vector3(0.66f, 0.58f, 0.3f));
        for (var i = 0; i < 5; i++)
        {
            var (place, height) = (PlaceIn(solid, 2.8f), solid.Random(0.7f, 1.5f));
            var green = new Vector3(0.36f, 0.48f, 0.28f) * solid.Random(0.9f, 1.1f);
            solid.AddCone(place, 0.2f, 0.16f, height, 6, green);
            // The side arm starts at 45 percent of the trunk's height and ends at 85 percent, so
            // it stays below the top. The box that follows joins the two: it spans 0.02 to 0.32
            // sideways, from inside the trunk to the arm.
            solid.AddCone(place + new Vector3(0.3f, height * 0.45f, 0), 0.11f, 0.09f, height * 0.4f, 5, green);
            solid.AddBox(place + new Vector3(0.17f, height * 0.42f, 0), new Vector3(0.3f, 0.14f, 0.14f), 0, green);
        }

        solid.AddStone(new Vector3(1.2f, 0.1f, -0.9f), new Vector3(0.7f, 0.4f, 0.5f), new Vector3(0.72f, 0.48f, 0.34f), 0.3f);
        solid.AddShadow();
        return solid;
    }

    /// <summary>Tufts of grass in a round patch.</summary>
    private static Solid Grass(int seed, int tufts, float reach, float shortest, float longest, Vector3 tint)
    {
        var solid = new Solid(seed);
        for (var i = 0; i < tufts; i++)
        {
            var (foot, color) = (PlaceIn(solid, reach), tint * solid.Random(0.82f, 1.12f));
            // Three blades share a foot and lean left, upright and right, each a little at random.
            for (var blade = -1; blade <= 1; blade++)
            {
                var tip = foot + new Vector3(blade * 0.22f + solid.Random(-0.1f, 0.1f), solid.Random(shortest, longest), solid.Random(-0.15f, 0.15f));
                // Each blade is added twice with opposite directions, so that it has a face for
                // both sides. A patch of 70 tufts thus has 420 triangles.
                foreach (var side in (ReadOnlySpan<Vector3>)[Vector3.UnitZ, -Vector3.UnitZ])
                    solid.Add(foot - new Vector3(0.08f, 0, 0), tip, foot + new Vector3(0.08f, 0, 0.04f), side, color, Blade);
            }
        }

        return solid;
    }

    private static Vector3 PlaceIn(Solid solid, float reach)
    {
        // The root spreads places evenly over the disc: a draw of 0.25 gives half the reach,
        // within which a quarter of the area lies. Without it they would crowd in the middle.
        var (sin, cos) = MathF.SinCos(solid.Random(0, MathF.Tau));
        return new Vector3(cos, 0, sin) * MathF.Sqrt(solid.Random(0, 1)) * reach;
    }
}
