/*
 * Builds the six kinds of small things that lie on the ground, one model for each. Every one is
 * made with its foot at about height 0 and then goes through Lower, which adds the snow and sinks
 * it. The season changes the colours of grass and field, the height of the crop, and whether there
 * are blossoms or snow. Flowers and reeds are made of the same Blades as the tall grass, in other
 * numbers and sizes.
 */
namespace ContentBuilder;

/// <summary>Small things on the ground: 1 flowers, 2 stones, 3 tall grass, 4 a field, 5 reeds, 6 a fallen trunk.</summary>
internal sealed class Details : Model
{
    /// <summary>The game puts them this much above the ground.</summary>
    private const float Lifted = 0.3f;

    private bool IsWhite => Season == Season.Winter;

    protected override IEnumerable<(string Name, Solid Solid)> Build()
    {
        yield return ("1_0", Lower(Flowers()));
        yield return ("2_0", Lower(Stones()));
        yield return ("3_0", Lower(Blades(3, 16, 0.5f, 0.8f, GrassColor())));
        yield return ("4_0", Lower(Field()));
        yield return ("5_0", Lower(Blades(5, 22, 0.9f, 1.5f, new Vector3(0.6f, 0.63f, 0.33f))));
        yield return ("6_0", Lower(FallenTrunk()));
    }

    /// <summary>
    /// Snow comes first, while the solid still stands at its own height. The result is a new solid,
    /// moved down so that the game's lift brings it back to the ground.
    /// </summary>
    private Solid Lower(Solid solid)
    {
        if (IsWhite)
            solid.LetSnow(0.6f);
        var lowered = new Solid(0);
        lowered.Add(solid, new Vector3(0, -Lifted, 0));
        return lowered;
    }

    private Vector3 GrassColor() => Season switch
    {
        Season.Autumn => new Vector3(0.78f, 0.66f, 0.34f),
        Season.Winter => new Vector3(0.68f, 0.66f, 0.54f),
        _ => new Vector3(0.56f, 0.71f, 0.33f),
    };

    private Solid Flowers()
    {
        // The blossoms are strewn on their own among the blades, not on their tips, but at a
        // similar height: 0.3 to 0.5 over blades of 0.3 to 0.45.
        var solid = Blades(1, 10, 0.3f, 0.45f, GrassColor());
        ReadOnlySpan<Vector3> colors = [new(0.96f, 0.93f, 0.8f), new(0.93f, 0.62f, 0.68f), new(0.95f, 0.8f, 0.35f), new(0.62f, 0.56f, 0.86f)];
        // Twelve blossoms in four colours make three of each; in winter the loop doesn't run and
        // only the grass remains.
        for (var i = 0; i < 12 && !IsWhite; i++)
        {
            var place = new Vector3(solid.Random(-1, 1), solid.Random(0.3f, 0.5f), solid.Random(-1, 1));
            solid.AddBall(place, new Vector3(0.12f, 0.08f, 0.12f), colors[i % colors.Length], 0, 0.2f);
        }

        return solid;
    }

    private Solid Stones()
    {
        var solid = new Solid(2);
        for (var i = 0; i < 5; i++)
        {
            var size = solid.Random(0.2f, 0.65f);
            // The middle lies only a quarter of the size above the ground, so the stone is partly
            // sunk in.
            var place = new Vector3(solid.Random(-1.2f, 1.2f), size * 0.25f, solid.Random(-1.2f, 1.2f));
            solid.AddBall(place, new Vector3(size, size * 0.7f, size), new Vector3(0.6f, 0.58f, 0.54f) * solid.Random(0.85f, 1.1f), 0.3f);
        }

        solid.AddShadow();
        return solid;
    }

    private static Solid Blades(int seed, int count, float shortest, float longest, Vector3 tint)
    {
        var solid = new Solid(seed);
        for (var i = 0; i < count; i++)
        {
            var foot = new Vector3(solid.Random(-1, 1), 0, solid.Random(-0.8f, 0.8f));
            var side = new Vector3(0.07f, 0, solid.Random(-0.04f, 0.04f));
            var tip = foot + new Vector3(solid.Random(-0.25f, 0.25f), solid.Random(shortest, longest), solid.Random(-0.2f, 0.2f));
            var color = tint * solid.Random(0.8f, 1.15f);
            // Each blade is one triangle, added twice with opposite normals, once for either side.
            solid.Add(foot - side, tip, foot + side, -Vector3.UnitZ, color, 1);
            solid.Add(foot - side, tip, foot + side, Vector3.UnitZ, color, 1);
        }

        return solid;
    }

    /// <summary>Rows of crop on a ploughed patch.</summary>
    private Solid Field()
    {
        var solid = new Solid(4);
        // The height is that of the crop: highest in summer, stubble in autumn and winter.
        var (soil, crop, height) = Season switch
        {
            Season.Spring => (new Vector3(0.47f, 0.36f, 0.24f), new Vector3(0.5f, 0.68f, 0.3f), 0.22f),
            Season.Summer => (new Vector3(0.5f, 0.4f, 0.25f), new Vector3(0.86f, 0.74f, 0.34f), 0.55f),
            Season.Autumn => (new Vector3(0.45f, 0.34f, 0.23f), new Vector3(0.7f, 0.55f, 0.3f), 0.12f),
            _ => (new Vector3(0.66f, 0.64f, 0.6f), new Vector3(0.6f, 0.54f, 0.44f), 0.1f),
        };
        solid.AddBox(Vector3.Zero, new Vector3(7.8f, 0.07f, 5.8f), 0, soil);
        for (var row = 0; row < 8; row++)
        {
            // Rows are split into parts so that height, turn and colour vary along them. Parts of
            // 1.46 every 1.5 leave narrow gaps, and the whole crop, about 7.46 by 5.3, stays
            // within the soil of 7.8 by 5.8.
            for (var part = 0; part < 5; part++)
            {
                // The crop starts at 0.05, just below the soil's top at 0.07, so no gap shows
                // under it.
                var place = new Vector3((part - 2) * 1.5f, 0.05f, (row - 3.5f) * 0.7f);
                solid.AddBox(place, new Vector3(1.46f, height * solid.Random(0.8f, 1.1f), 0.4f), solid.Random(-0.02f, 0.02f), crop * solid.Random(0.92f, 1.08f));
            }
        }

        return solid;
    }

    private static Solid FallenTrunk()
    {
        var solid = new Solid(6);
        solid.AddBox(new Vector3(0, 0, 0), new Vector3(2.2f, 0.34f, 0.36f), 0.4f, new Vector3(0.42f, 0.32f, 0.24f));
        // A short branch, turned by 1 radian against the trunk. It starts inside the trunk's
        // height, so the two look joined.
        solid.AddBox(new Vector3(0.5f, 0.1f, 0.3f), new Vector3(0.7f, 0.16f, 0.16f), 1.4f, new Vector3(0.38f, 0.29f, 0.22f));
        solid.AddShadow();
        return solid;
    }
}
