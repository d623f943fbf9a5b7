namespace Artwork;

/// <summary>Groves, woods and single trees.</summary>
internal sealed class Trees : Model
{
    private static readonly Vector3 s_barkColor = new(0.36f, 0.27f, 0.2f);

    private bool IsSnowy => Snow || Season == Season.Winter;

    public MeshBuilder BuildDeciduousTree(int seed) => BuildDeciduousTree(CreateTreeBuilder(seed));

    /// <summary>Adds a tree without leaves. Its branches have twigs, and frost on their tips.</summary>
    public static MeshBuilder BuildBareTree(MeshBuilder tree, float width, float height, Vector3? barkColor = null)
    {
        AddTrunk(tree, 0.1f * width + 0.06f, height * 1.2f, barkColor ?? s_barkColor);
        var wood = Vector3.Lerp(new Vector3(0.42f, 0.31f, 0.25f), new Vector3(0.55f, 0.43f, 0.36f), tree.Random(0, 1));
        var angle = tree.Random(0, 6);
        const int twigs = 4;
        var branches = 3 + (int)(3.5f * width);
        for (var i = 0; i < branches; i++)
        {
            var (sin, cos) = MathF.SinCos(angle + i * 2.4f);
            var t = (float)i / branches;
            var (distance, rise) = (width * (1 - 0.7f * t) * tree.Random(0.85f, 1.15f), height * (0.5f + 0.4f * t));
            var (root, direction) = (new Vector3(0, height * (0.6f + 0.5f * t), 0), new Vector3(cos * distance, rise, sin * distance));
            var tips = Vector3.Lerp(wood, new Vector3(0.9f, 0.92f, 0.96f), tree.Random(0.25f, 0.75f));
            tree.AddBlade(root, direction, 0.06f + 0.1f * width, wood, tips, 0.3f);
            for (var j = 0; j < twigs; j++)
            {
                var aside = distance * (j % 2 - 0.5f) * tree.Random(0.8f, 1.2f);
                var twig = 0.45f * direction + new Vector3(-sin * aside, MathF.Abs(aside) / 2, cos * aside);
                tree.AddBlade(root + direction * (0.25f + 0.17f * j), twig, 0.06f + 0.05f * width, wood, tips, 0.3f);
            }
        }

        return tree;
    }

    protected override IEnumerable<(string Name, MeshBuilder Mesh)> Build()
    {
        yield return ("1_0", BuildGroup(1, 6, 6, BuildDeciduousTree));
        yield return ("2_0", BuildGroup(2, 6, 8, BuildFir));
        yield return ("3_0", BuildGroup(3, 13, 24, BuildDeciduousTree));
        yield return ("4_0", BuildGroup(4, 3, 1, BuildOldTree, 1.6f));
        yield return ("5_0", BuildGroup(5, 4, 6, BuildBush));
        yield return ("6_0", BuildGroup(6, 5, 4, BuildDryTree));
        yield return ("7_0", BuildGroup(7, 13, 32, BuildFir));
        yield return ("8_0", BuildGroup(8, 6, 8, BuildBirch));
        yield return ("9_0", BuildGroup(9, 5, 5, BuildPalm));
        yield return ("10_0", BuildGroup(10, 6, 7,
            static (trees, tree) => tree.Random(0, 1) < 0.6f ? trees.BuildCypress(tree) : trees.BuildDeciduousTree(tree)));
        yield return ("11_0", BuildMixedWood(11, 27));
        yield return ("12_0", BuildGroup(12, 13, 22, BuildDeciduousTree));
        yield return ("13_0", BuildGroup(13, 13, 26, BuildDeciduousTree));
        yield return ("14_0", BuildGroup(14, 13, 29, BuildFir));
        yield return ("15_0", BuildMixedWood(15, 25));
        yield return ("16_0", BuildMixedWood(16, 29));
    }

    private MeshBuilder BuildMixedWood(int seed, int count) =>
        BuildGroup(seed, 13, count,
            static (trees, tree) => tree.Random(0, 1) < 0.45f ? trees.BuildFir(tree) : trees.BuildDeciduousTree(tree));

    private MeshBuilder BuildGroup(
        int seed, float diameter, int treeCount, Func<MeshBuilder, MeshBuilder> buildTree, float treeScale = 1) =>
        BuildGroup(seed, diameter, treeCount, (_, tree) => buildTree(tree), treeScale);

    /// <summary>Creates trees in a disc, with some distance between them. Those at the edge are smaller.</summary>
    private MeshBuilder BuildGroup(
        int seed, float diameter, int treeCount, Func<Trees, MeshBuilder, MeshBuilder> buildTree, float treeScale = 1)
    {
        var group = new MeshBuilder(seed);
        for (var i = 0; i < treeCount; i++)
        {
            // Steps of the golden angle fill a disc evenly.
            var (sin, cos) = MathF.SinCos(i * 2.4f + seed);
            var distance = MathF.Sqrt((i + 0.35f) / treeCount);
            var position = new Vector3(cos, 0, sin) * distance * diameter * 0.47f
                + new Vector3(group.Random(-0.4f, 0.4f), 0, group.Random(-0.4f, 0.4f));
            var tree = buildTree(this, CreateTreeBuilder(seed * 100 + i));
            group.Add(tree, treeCount == 1 ? Vector3.Zero : position, group.Random(0, 6),
                treeScale * group.Random(0.85f, 1.15f) * (1.12f - 0.3f * distance));
        }

        if (IsSnowy)
            group.AddSnow(0.7f);
        group.AddShadow();
        group.CullHiddenTriangles();
        return group;
    }

    private MeshBuilder BuildDeciduousTree(MeshBuilder tree) => BuildDeciduousTree(tree, PickLeafColor(tree));

    private MeshBuilder CreateTreeBuilder(int seed) => new(seed) { SnowOnLeaves = Snow ? 0.95f : IsSnowy ? 0.7f : 0 };

    /// <summary>A single tree, which blooms in spring.</summary>
    private MeshBuilder BuildOldTree(MeshBuilder tree) =>
        BuildDeciduousTree(tree, Season == Season.Spring ? new Vector3(0.95f, 0.74f, 0.8f) : PickLeafColor(tree));

    private MeshBuilder BuildDeciduousTree(MeshBuilder tree, Vector3 leafColor)
    {
        if (Season == Season.Winter)
            return BuildBareTree(tree, 1.5f, tree.Random(1.3f, 1.6f));

        var height = tree.Random(1.0f, 1.4f);
        AddTrunk(tree, 0.2f, height + 0.4f, s_barkColor);
        var crown = new Vector3(0, height + 0.75f, 0);
        tree.AddLeaves(crown, new Vector3(1.1f, 1, 1.1f), leafColor, 0.35f);
        var angle = tree.Random(0, 6);
        for (var i = 0; i < 3; i++)
        {
            var (sin, cos) = MathF.SinCos(angle + i * 2.1f);
            var size = tree.Random(0.6f, 0.82f);
            var position = crown + new Vector3(cos * 0.75f, tree.Random(-0.45f, 0.35f), sin * 0.75f);
            tree.AddLeaves(position, new Vector3(size), leafColor * tree.Random(0.9f, 1.1f), 0.35f);
        }

        return tree;
    }

    /// <summary>The color of a deciduous tree's leaves. Unused in winter, when there are none.</summary>
    private Vector3 PickLeafColor(MeshBuilder tree)
    {
        var chance = tree.Random(0, 1);
        return Season switch
        {
            Season.Spring => Vector3.Lerp(new Vector3(0.42f, 0.6f, 0.2f), new Vector3(0.62f, 0.74f, 0.3f), chance),
            Season.Summer => Vector3.Lerp(new Vector3(0.22f, 0.42f, 0.15f), new Vector3(0.42f, 0.57f, 0.2f), chance),
            Season.Autumn when chance < 0.3f => new Vector3(0.72f, 0.27f, 0.12f),
            Season.Autumn when chance < 0.42f => new Vector3(0.55f, 0.54f, 0.2f),
            _ => Vector3.Lerp(new Vector3(0.84f, 0.48f, 0.13f), new Vector3(0.9f, 0.7f, 0.24f), chance),
        };
    }

    private MeshBuilder BuildFir(MeshBuilder tree)
    {
        var needles = Vector3.Lerp(new Vector3(0.12f, 0.29f, 0.2f), new Vector3(0.21f, 0.39f, 0.22f), tree.Random(0, 1));
        if (Season == Season.Spring)
            needles *= 1.12f;
        AddTrunk(tree, 0.16f, 0.8f, s_barkColor);
        for (var i = 0; i < 4; i++)
        {
            var size = 1 - i * 0.22f;
            tree.AddNeedles(new Vector3(0, 0.45f + i * 0.74f, 0), 1.05f * size, 1.3f * size + 0.2f, needles * (0.84f + i * 0.12f), 0.1f + 0.1f * i);
        }

        return tree;
    }

    private MeshBuilder BuildBirch(MeshBuilder tree)
    {
        var bark = new Vector3(0.86f, 0.85f, 0.8f);
        if (Season == Season.Winter)
            return BuildBareTree(tree, 0.8f, tree.Random(1.8f, 2.1f), bark);

        var leaves = Season switch
        {
            Season.Autumn => new Vector3(0.93f, 0.76f, 0.25f),
            Season.Spring => new Vector3(0.66f, 0.78f, 0.36f),
            _ => new Vector3(0.5f, 0.64f, 0.28f),
        } * tree.Random(0.92f, 1.08f);
        AddTrunk(tree, 0.12f, 2, bark);
        tree.AddLeaves(new Vector3(0, 2.1f, 0), new Vector3(0.68f, 1.1f, 0.68f), leaves, 0.5f);
        tree.AddLeaves(new Vector3(tree.Random(-0.3f, 0.3f), 2.9f, 0.1f), new Vector3(0.45f, 0.7f, 0.45f), leaves * 1.08f, 0.6f);
        return tree;
    }

    private MeshBuilder BuildCypress(MeshBuilder tree)
    {
        var leaves = new Vector3(0.2f, 0.34f, 0.18f) * tree.Random(0.9f, 1.2f);
        AddTrunk(tree, 0.14f, 0.6f, s_barkColor);
        tree.AddLeaves(new Vector3(0, 1.9f, 0), new Vector3(0.5f, 1.7f, 0.5f), leaves, 0.3f, 0.1f);
        return tree;
    }

    private MeshBuilder BuildBush(MeshBuilder bush)
    {
        if (Season == Season.Winter)
            return BuildBareTree(bush, 0.8f, 0.5f);

        var leaves = PickLeafColor(bush) * 0.92f;
        bush.AddLeaves(new Vector3(0, 0.3f, 0), new Vector3(0.62f, 0.48f, 0.62f), leaves, 0.1f);
        bush.AddLeaves(new Vector3(0.45f, 0.2f, 0.1f), new Vector3(0.42f, 0.34f, 0.42f), leaves * 1.08f, 0.1f);
        return bush;
    }

    /// <summary>A thin, crooked trunk with flat crowns.</summary>
    private MeshBuilder BuildDryTree(MeshBuilder tree)
    {
        var leaves = Season == Season.Winter ? new Vector3(0.5f, 0.48f, 0.32f) : new Vector3(0.5f, 0.53f, 0.24f);
        var top = tree.Random(1.7f, 2.4f);
        AddTrunk(tree, 0.14f, top, new Vector3(0.45f, 0.34f, 0.24f));
        tree.AddLeaves(new Vector3(0, top, 0), new Vector3(1.2f, 0.32f, 1.2f), leaves, 0.3f);
        tree.AddLeaves(new Vector3(0.5f, top - 0.4f, 0.2f), new Vector3(0.7f, 0.22f, 0.7f), leaves * 0.9f, 0.3f);
        return tree;
    }

    private static MeshBuilder BuildPalm(MeshBuilder tree)
    {
        var height = tree.Random(1.8f, 2.8f);
        AddTrunk(tree, 0.15f, height, new Vector3(0.52f, 0.41f, 0.29f));
        for (var i = 0; i < 9; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 0.72f);
            var (top, side) = (new Vector3(0, height, 0), new Vector3(-sin, 0, cos) * 0.24f);
            var bend = top + new Vector3(cos * 0.75f, 0.32f, sin * 0.75f);
            var tip = top + new Vector3(cos * 1.5f, -0.45f, sin * 1.5f);
            var leaf = Vector3.Lerp(new Vector3(0.34f, 0.5f, 0.2f) * tree.Random(0.85f, 1.2f), new Vector3(0.92f), 0.7f * tree.SnowOnLeaves);
            tree.Add(top, bend - side, bend + side, Vector3.UnitY, leaf, 0.4f);
            tree.Add(bend - side, bend + side, tip, Vector3.UnitY, leaf * 1.1f, 0.7f);
        }

        return tree;
    }

    private static void AddTrunk(MeshBuilder tree, float radius, float height, Vector3 barkColor) =>
        tree.AddCone(Vector3.Zero, radius, radius * 0.6f, height, 4, barkColor, omitTop: true);
}
