namespace Artwork.Maps;

/// <summary>Places woods and groups of trees. They leave clearings, and get sparse near cities.</summary>
internal sealed class Woods
{
    private const int LeafGrove = 1, FirGrove = 2, LeafWood = 3, OldTree = 4, Bushes = 5, DryTrees = 6, FirWood = 7, Birches = 8, Palms = 9,
        Cypresses = 10, MixedWood = 11;

    /// <summary>The minimum distance between groups of trees, as a fraction of their diameter.</summary>
    private const float Spacing = 0.74f;

    /// <summary>The diameter of each type in map squares.</summary>
    private static readonly float[] s_widths = [0, 1.5f, 1.5f, 3.1f, 1, 1, 1.3f, 3.1f, 1.5f, 1.3f, 1.5f, 3.1f];

    /// <summary>Variants of each type, so neighboring woods don't look the same.</summary>
    private static readonly byte[][] s_variants = [.. Enumerable.Range(0, s_widths.Length).Select(static kind => kind switch
    {
        LeafWood => new byte[] { LeafWood, 12, 13 },
        FirWood => [FirWood, 14],
        MixedWood => [MixedWood, 15, 16],
        _ => [(byte)kind],
    })];

    private readonly Terrain _terrain;
    private readonly Realm _realm;
    private readonly Noise _noise;

    public Woods(Terrain terrain, Realm realm, uint seed) => (_terrain, _realm, _noise) = (terrain, realm, new Noise(seed));

    public void Plant(MapObjects objects, GroundMap groundMap)
    {
        // First the large woods, then smaller groups in the gaps.
        foreach (var isLarge in (ReadOnlySpan<bool>)[true, false])
        {
            var step = isLarge ? 1.6f : 1.1f;
            for (var y = step; y < _terrain.Size - step; y += step)
            {
                for (var x = step; x < _terrain.Size - step; x += step)
                {
                    var position = new Vector2(x, y) + 0.6f
                        * new Vector2(_noise.At(x * 3.7f, y * 3.1f), _noise.At(x * 2.9f + 50, y * 4.3f));
                    if (KindAt(position, groundMap) is not 0 and var kind && s_widths[kind] > 3 == isLarge)
                        TryAdd(objects, groundMap, kind, position);
                }
            }
        }
    }

    /// <summary>The type of trees at a position, or 0 for none.</summary>
    private int KindAt(Vector2 position, GroundMap groundMap)
    {
        var ground = groundMap.At((int)position.X, (int)position.Y);
        var (warmth, depth) = (_terrain.Climate.Warmth.At(position), DepthAt(position));
        var chance = (_noise.At(position.X * 5.3f, position.Y * 6.1f) + 1) / 2;
        if (ground == Ground.Sand)
            return _terrain.DistanceToWater.At(position) < 3 && chance < 0.3f && warmth > 0.3f ? Palms : chance < 0.035f ? DryTrees : 0;
        if (ground == Ground.Rock)
            return depth > -0.1f || warmth < 0.3f ? chance < 0.45f ? FirGrove : 0 : chance < 0.1f ? Bushes : 0;

        var change = warmth + 0.1f * _noise.At(position.X / 16, position.Y / 16);
        if (depth > 0.02f)
            return change < 0.3f ? FirWood : change < 0.46f ? MixedWood : LeafWood;
        if (depth > -0.13f)
        {
            return chance > 0.34f
                ? 0
                : change switch { < 0.28f => FirGrove, < 0.45f => Birches, > 0.75f when chance < 0.12f => Cypresses, _ => LeafGrove };
        }

        return chance switch
        {
            > 0.12f => 0,
            < 0.03f => warmth < 0.3f ? FirGrove : OldTree,
            < 0.05f => warmth > 0.7f ? Cypresses : warmth > 0.3f ? LeafGrove : FirGrove,
            _ => ground == Ground.Earth ? DryTrees : Bushes,
        };
    }

    /// <summary>Positive inside a wood, up to about 0.5 in its center.</summary>
    private float DepthAt(Vector2 position)
    {
        var (warmth, rain) = (_terrain.Climate.Warmth.At(position), _terrain.Climate.Rain.At(position));
        if (rain < 0.5f)
            return -1;

        var clearing = Math.Max(0, _noise.Fractal(position.X / 9 + 70, position.Y / 9, 2) - 0.3f);
        return _noise.Fractal(position.X / 42, position.Y / 42, 5) + 0.9f * (Math.Min(rain, 0.85f) - 0.78f) - clearing
            - 0.03f * Math.Max(0, 10 - _realm.DistanceToCity.At(position)) - 0.8f * Math.Max(0, 0.16f - warmth);
    }

    private void TryAdd(MapObjects objects, GroundMap groundMap, int kind, Vector2 position)
    {
        var width = s_widths[kind] * Spacing;
        if (_terrain.DistanceToWater.At(position) < 0.36f * s_widths[kind] + 0.4f
            || _realm.DistanceToRoad.At(position) < 0.4f * s_widths[kind] + 1
            || _realm.DistanceToCity.At(position) < 0.5f * s_widths[kind] + 2.6f || objects.IsTaken(position, width))
            return;

        var chance = (_noise.At(position.X * 7.1f + 30, position.Y * 5.7f) + 1) / 2;
        var variant = s_variants[kind][(int)(chance * 1000) % s_variants[kind].Length];
        objects.Add(new MapObject(MapObjects.TreePathType, variant, position), width);
        if (s_widths[kind] > 3)
            groundMap.AddForestFloor(position, width * 0.62f);
    }
}
