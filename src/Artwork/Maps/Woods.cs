namespace Artwork.Maps;

/// <summary>Places woods and groups of trees. They leave clearings, and get sparse near cities.</summary>
internal sealed class Woods
{
    private const int DeciduousGrove = 1, FirGrove = 2, DeciduousWood = 3, OldTree = 4, Bushes = 5, DryTrees = 6, FirWood = 7, Birches = 8,
        Palms = 9, Cypresses = 10, MixedWood = 11;

    /// <summary>The minimum distance between groups of trees, as a fraction of their diameter.</summary>
    private const float Spacing = 0.74f;

    /// <summary>In map squares.</summary>
    private static readonly float[] s_diametersByKind = [0, 1.5f, 1.5f, 3.1f, 1, 1, 1.3f, 3.1f, 1.5f, 1.3f, 1.5f, 3.1f];

    /// <summary>Variants of each type, so neighboring woods don't look the same.</summary>
    private static readonly byte[][] s_variantsByKind = [.. Enumerable.Range(0, s_diametersByKind.Length).Select(static kind => kind switch
    {
        DeciduousWood => new byte[] { DeciduousWood, 12, 13 },
        FirWood => [FirWood, 14],
        MixedWood => [MixedWood, 15, 16],
        _ => [(byte)kind],
    })];

    private readonly Terrain _terrain;
    private readonly Realm _realm;
    private readonly Noise _noise;

    public Woods(Terrain terrain, Realm realm, uint seed) => (_terrain, _realm, _noise) = (terrain, realm, new Noise(seed));

    public void PlantTrees(MapObjects objects, GroundMap groundMap)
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
                        * new Vector2(_noise.Sample(x * 3.7f, y * 3.1f), _noise.Sample(x * 2.9f + 50, y * 4.3f));
                    if (ChooseTreeKind(position, groundMap) is not 0 and var kind && s_diametersByKind[kind] > 3 == isLarge)
                        AddIfFree(objects, groundMap, kind, position);
                }
            }
        }
    }

    /// <summary>The type of trees at a position, or 0 for none.</summary>
    private int ChooseTreeKind(Vector2 position, GroundMap groundMap)
    {
        var ground = groundMap.GetGround((int)position.X, (int)position.Y);
        var (warmth, depth) = (_terrain.Climate.Temperature.Sample(position), GetWoodDepth(position));
        var chance = (_noise.Sample(position.X * 5.3f, position.Y * 6.1f) + 1) / 2;
        if (ground == Ground.Sand)
            return _terrain.DistanceToWater.Sample(position) < 3 && chance < 0.3f && warmth > 0.3f ? Palms : chance < 0.035f ? DryTrees : 0;
        if (ground == Ground.Rock)
            return depth > -0.1f || warmth < 0.3f ? chance < 0.45f ? FirGrove : 0 : chance < 0.1f ? Bushes : 0;

        var change = warmth + 0.1f * _noise.Sample(position.X / 16, position.Y / 16);
        if (depth > 0.02f)
            return change < 0.3f ? FirWood : change < 0.46f ? MixedWood : DeciduousWood;
        if (depth > -0.13f)
        {
            return chance > 0.34f
                ? 0
                : change switch { < 0.28f => FirGrove, < 0.45f => Birches, > 0.75f when chance < 0.12f => Cypresses, _ => DeciduousGrove };
        }

        return chance switch
        {
            > 0.12f => 0,
            < 0.03f => warmth < 0.3f ? FirGrove : OldTree,
            < 0.05f => warmth > 0.7f ? Cypresses : warmth > 0.3f ? DeciduousGrove : FirGrove,
            _ => ground == Ground.Earth ? DryTrees : Bushes,
        };
    }

    /// <summary>Positive inside a wood, up to about 0.5 in its center.</summary>
    private float GetWoodDepth(Vector2 position)
    {
        var (warmth, rain) = (_terrain.Climate.Temperature.Sample(position), _terrain.Climate.Rainfall.Sample(position));
        if (rain < 0.5f)
            return -1;

        var clearing = Math.Max(0, _noise.SampleFractal(position.X / 9 + 70, position.Y / 9, 2) - 0.3f);
        return _noise.SampleFractal(position.X / 42, position.Y / 42, 5) + 0.9f * (Math.Min(rain, 0.85f) - 0.78f) - clearing
            - 0.03f * Math.Max(0, 10 - _realm.DistanceToCity.Sample(position)) - 0.8f * Math.Max(0, 0.16f - warmth);
    }

    private void AddIfFree(MapObjects objects, GroundMap groundMap, int kind, Vector2 position)
    {
        var width = s_diametersByKind[kind] * Spacing;
        if (_terrain.DistanceToWater.Sample(position) < 0.36f * s_diametersByKind[kind] + 0.4f
            || _realm.DistanceToRoad.Sample(position) < 0.4f * s_diametersByKind[kind] + 1
            || _realm.DistanceToCity.Sample(position) < 0.5f * s_diametersByKind[kind] + 2.6f || objects.IsTaken(position, width))
            return;

        var chance = (_noise.Sample(position.X * 7.1f + 30, position.Y * 5.7f) + 1) / 2;
        var variant = s_variantsByKind[kind][(int)(chance * 1000) % s_variantsByKind[kind].Length];
        objects.Add(new MapObject(MapObjects.TreeCategory, variant, position), width);
        if (s_diametersByKind[kind] > 3)
            groundMap.AddForestFloor(position, width * 0.62f);
    }
}
