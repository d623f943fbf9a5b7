/*
 * Builds each group by growing trees one at a time in bodies of their own and merging them into
 * one body, then adding snow and shadows. Growers fill the body they are given, with its foot at
 * the origin, and return it. Seeds are fixed and each grower makes the same draws in every season,
 * so a group keeps its shape while only its colours change.
 */
namespace ContentBuilder;

/// <summary>Groups of trees: 1 leafy grove, 2 fir grove, 3 dense wood, 4 old tree, 5 bushes, 6 dry land's trees.</summary>
internal sealed class Trees : Model
{
    private bool IsWhite => Snow || Season == Season.Winter;

    protected override IEnumerable<(string Name, Solid Solid)> Build()
    {
        yield return ("1_0", Group(1, 6, 6, LeafTree));
        yield return ("2_0", Group(2, 6, 7, Fir));
        // About three in ten are firs. The choice is the first draw from the tree's own generator.
        yield return ("3_0", Group(3, 10, 17, static (solid, trees) => solid.Random(0, 1) < 0.3f ? trees.Fir(solid) : trees.LeafTree(solid)));
        // A single tree stands in the middle; 1.7 times the random size makes it 1.36 to 1.96
        // times as large as it was grown.
        yield return ("4_0", Group(4, 3, 1, static (solid, trees) => trees.LeafTree(solid), 1.7f));
        yield return ("5_0", Group(5, 4, 5, Bush));
        yield return ("6_0", Group(6, 5, 4, DryTree));
    }

    /// <summary>
    /// Lets growers that need only the body be passed as they are.
    /// </summary>
    private Solid Group(int seed, float width, int count, Func<Solid, Solid> grow) => Group(seed, width, count, (solid, _) => grow(solid));

    /// <summary>Trees in a disc, apart from each other.</summary>
    private Solid Group(int seed, float width, int count, Func<Solid, Trees, Solid> grow, float size = 1)
    {
        var group = new Solid(seed);
        for (var i = 0; i < count; i++)
        {
            // Turns by this angle fill a disc evenly.
            var (sin, cos) = MathF.SinCos(i * 2.4f + seed);
            // The root keeps the trees equally dense from the middle to the rim. For 6 trees and a
            // width of 6, it runs from 0.67 to 2.61, before the small random shift.
            var reach = MathF.Sqrt((i + 0.35f) / count) * width * 0.46f;
            var place = new Vector3(cos, 0, sin) * reach + new Vector3(group.Random(-0.3f, 0.3f), 0, group.Random(-0.3f, 0.3f));
            // Each tree has its own seed, such as 300 to 316 for group 3, so changing how one
            // grows leaves the others as they were. Merging it as a part gives it its own shadow.
            group.Add(grow(new Solid(seed * 100 + i), this), count == 1 ? Vector3.Zero : place, group.Random(0, 6), size * group.Random(0.8f, 1.15f));
        }

        if (IsWhite)
            group.LetSnow(Snow ? 0.75f : 0.6f);
        // Must come last: it puts the shadows before the other corners, so snow added later would
        // whiten them, and the starts of the parts would no longer fit.
        group.AddShadow();
        return group;
    }

    private Solid LeafTree(Solid tree)
    {
        var leaves = LeafColor(tree);
        var height = tree.Random(1.1f, 1.5f);
        tree.AddCone(Vector3.Zero, 0.2f, 0.12f, height + 0.3f, 5, new Vector3(0.38f, 0.28f, 0.2f));
        // The crown's middle lies 0.45 above the trunk's end, well within its half height of 0.95,
        // so the trunk never shows a gap.
        var crown = new Vector3(0, height + 0.75f, 0);
        tree.AddBall(crown, new Vector3(1.05f, 0.95f, 1.05f), leaves, 0.2f, 0.35f);
        for (var i = 0; i < 2; i++)
        {
            var (sin, cos) = MathF.SinCos(tree.Random(0, 6));
            var size = tree.Random(0.55f, 0.8f);
            tree.AddBall(crown + new Vector3(cos * 0.7f, tree.Random(-0.4f, 0.5f), sin * 0.7f), new Vector3(size), leaves * tree.Random(0.92f, 1.1f), 0.2f, 0.35f);
        }

        return tree;
    }

    private Vector3 LeafColor(Solid tree)
    {
        // One draw both picks the rarer colour and blends the common one, so a spring tree at 0.1
        // is pink and one at 0.5 is halfway between the greens.
        var chance = tree.Random(0, 1);
        return Season switch
        {
            Season.Spring when chance < 0.12f => new Vector3(0.93f, 0.72f, 0.78f),
            Season.Spring => Vector3.Lerp(new Vector3(0.44f, 0.62f, 0.24f), new Vector3(0.6f, 0.74f, 0.32f), chance),
            Season.Summer => Vector3.Lerp(new Vector3(0.25f, 0.45f, 0.18f), new Vector3(0.42f, 0.57f, 0.22f), chance),
            Season.Autumn when chance < 0.35f => new Vector3(0.74f, 0.3f, 0.14f),
            Season.Autumn => Vector3.Lerp(new Vector3(0.82f, 0.5f, 0.16f), new Vector3(0.86f, 0.68f, 0.26f), chance),
            _ => Vector3.Lerp(new Vector3(0.46f, 0.42f, 0.38f), new Vector3(0.56f, 0.52f, 0.46f), chance),
        };
    }

    private Solid Fir(Solid tree)
    {
        var needles = Vector3.Lerp(new Vector3(0.13f, 0.31f, 0.22f), new Vector3(0.2f, 0.4f, 0.25f), tree.Random(0, 1));
        if (Season == Season.Spring)
            needles *= 1.15f;
        tree.AddCone(Vector3.Zero, 0.16f, 0.12f, 0.7f, 5, new Vector3(0.33f, 0.24f, 0.18f));
        for (var i = 0; i < 4; i++)
        {
            // Each tier is narrower and starts below the tip of the last: the first spans 0.5 to
            // 1.95, the second starts at 1.22. Higher tiers are lighter and sway more.
            var size = 1 - i * 0.22f;
            tree.AddCone(new Vector3(0, 0.5f + i * 0.72f, 0), 1.02f * size, 0, 1.25f * size + 0.2f, 7, needles * (0.86f + i * 0.1f), 0.14f, 0.1f + 0.12f * i);
        }

        return tree;
    }

    private Solid Bush(Solid bush)
    {
        var leaves = LeafColor(bush) * 0.92f;
        // Reaches below the ground, as does the smaller ball, so the bush needs no trunk.
        bush.AddBall(new Vector3(0, 0.3f, 0), new Vector3(0.6f, 0.45f, 0.6f), leaves, 0.25f, 0.1f);
        bush.AddBall(new Vector3(0.45f, 0.2f, 0.1f), new Vector3(0.4f, 0.32f, 0.4f), leaves * 1.08f, 0.25f, 0.1f);
        return bush;
    }

    /// <summary>A thin trunk that bends, under flat crowns.</summary>
    private Solid DryTree(Solid tree)
    {
        var leaves = Season == Season.Winter ? new Vector3(0.55f, 0.52f, 0.42f) : new Vector3(0.58f, 0.58f, 0.28f);
        // The trunk stands upright to this height under the main crown; X and Z only move the
        // smaller, lower crown aside.
        var top = new Vector3(tree.Random(-0.4f, 0.4f), tree.Random(1.7f, 2.4f), tree.Random(-0.4f, 0.4f));
        tree.AddCone(Vector3.Zero, 0.14f, 0.08f, top.Y, 5, new Vector3(0.45f, 0.34f, 0.24f));
        tree.AddBall(top with { X = 0, Z = 0 }, new Vector3(1.1f, 0.26f, 1.1f), leaves, 0.2f, 0.3f);
        tree.AddBall(top + new Vector3(0, -0.5f, 0), new Vector3(0.6f, 0.18f, 0.6f), leaves * 0.9f, 0.2f, 0.3f);
        return tree;
    }
}
