namespace Artwork.Maps;

/// <summary>Places the mountains.</summary>
/// <remarks>
/// They follow the ridges of the terrain, starting with the highest, and are so close that their slopes join. Valleys, roads, cities and
/// water stay free, and so does the border of permanent snow, where white slopes would meet green ones.
/// </remarks>
internal sealed class MountainRanges
{
    /// <summary>The minimum distance between the ridge of a mountain and the centers of others, as a fraction of its width.</summary>
    private const float MinDistanceFactor = 0.34f;

    private readonly Terrain _terrain;
    private readonly Realm _realm;
    private readonly MapObjects _objects;
    private readonly Noise _noise;

    private MountainRanges(Terrain terrain, Realm realm, MapObjects objects, uint seed) =>
        (_terrain, _realm, _objects, _noise) = (terrain, realm, objects, new Noise(seed));

    public static void Place(Terrain terrain, Realm realm, MapObjects objects, uint seed) =>
        new MountainRanges(terrain, realm, objects, seed).Place();

    private void Place()
    {
        PlaceRiverSourceRocks();
        const float step = 1.8f;
        var count = (int)(_terrain.Size / step);
        var positions = new (Vector2 Position, float Height)[count * count];
        Parallel.For(0, positions.Length, i =>
        {
            var position = Jitter(new Vector2(i % count, i / count) * step);
            positions[i] = (position, GetExaggeratedHeight(position));
        });
        positions = [.. positions.Where(static position => position.Height > 0).OrderByDescending(static position => position.Height)];

        // First the large mountains, then smaller ones in the gaps.
        foreach (var isFirst in (ReadOnlySpan<bool>)[true, false])
        {
            foreach (var (position, height) in positions)
            {
                if (ChooseKind(position, height, isFirst) is not 0 and var kind)
                    AddIfFree(MountainKind.All[kind], position);
            }
        }
    }

    private void PlaceRiverSourceRocks()
    {
        foreach (var position in _terrain.Waters.RiverSources)
        {
            var kind = MountainKind.All[_terrain.Climate.IsDesert(position) ? MountainKind.Pillar : MountainKind.Crag];
            if (_realm.DistanceToRoad.Sample(position) > kind.Width && _realm.DistanceToCity.Sample(position) > kind.Width + 4)
                _objects.Add(new MapObject(MapObjects.MountainCategory, kind.Id, position), kind.Width);
        }
    }

    private Vector2 Jitter(Vector2 position) =>
        position + 0.8f * new Vector2(_noise.Sample(position.X * 2.7f, position.Y), _noise.Sample(position.Y * 3.1f, position.X));

    /// <summary>
    /// The height that determines the type of mountain. It exaggerates ridges and valleys, and is 0 at the bottom of a valley.
    /// </summary>
    private float GetExaggeratedHeight(Vector2 position)
    {
        const float radius = 6;
        var (height, meanHeight) = (_terrain.Land.GetHeight(position), 0f);
        for (var i = 0; i < 8; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 8);
            meanHeight += _terrain.Land.GetHeight(position + new Vector2(cos, sin) * radius) / 8;
        }

        return height - meanHeight < -0.7f ? 0 : height + 1.2f * (height - meanHeight);
    }

    /// <summary>The type of mountain for a position, or 0 for none.</summary>
    private int ChooseKind(Vector2 position, float height, bool isFirstPass)
    {
        var chance = (_noise.Sample(position.X * 0.37f, position.Y * 0.41f) + 1) / 2;
        if (_terrain.Climate.IsDesert(position))
            return ChooseDesertMountain(height, chance);
        return isFirstPass ? ChooseMountain(position, height, chance) : ChooseFillerMountain(position, height);
    }

    private int ChooseMountain(Vector2 position, float height, float chance) => height switch
    {
        > 15 => chance < 0.55f ? MountainKind.Massif : MountainKind.FirstRidge + FindRidgeDirection(position),
        > 10 => chance < 0.35f ? MountainKind.HighMountain : MountainKind.FirstRidge + FindRidgeDirection(position),
        > 7.5f => chance < 0.5f ? MountainKind.Mountain : MountainKind.HighMountain,
        > 6 => MountainKind.Mountain,
        > 4.8f => chance < 0.5f ? MountainKind.WideHill : MountainKind.Hill,
        _ => 0,
    };

    private int ChooseFillerMountain(Vector2 position, float height) =>
        height > 5.5f && _objects.GetDistanceToMountain(position, MountainKind.Mountain) < 1 ? MountainKind.Crag
            : height > 5 ? MountainKind.Hill : 0;

    /// <summary>The type of mountain in a desert: table mountains, or dunes where the land is flat.</summary>
    private static int ChooseDesertMountain(float height, float chance) => height switch
    {
        > 8 => chance switch { < 0.35f => MountainKind.HighTable, < 0.7f => MountainKind.TableRidge, _ => MountainKind.SteepTable },
        > 5.2f => chance switch
        {
            < 0.2f => MountainKind.Table,
            < 0.4f => MountainKind.SteepTable,
            < 0.5f => MountainKind.HighTable,
            < 0.53f => MountainKind.Pillar,
            _ => 0,
        },
        < 3.2f => chance < 0.3f ? MountainKind.LongDune : chance < 0.5f ? MountainKind.Dune : 0,
        _ => 0,
    };

    /// <summary>The direction in which the land stays highest, as an index from 0 to 3.</summary>
    private int FindRidgeDirection(Vector2 position)
    {
        return Enumerable.Range(0, MountainKind.RidgeDirectionCount).MaxBy(i =>
        {
            var offset = MountainKind.All[MountainKind.FirstRidge + i].RidgeEndOffset * 2;
            return _terrain.Land.GetHeight(position + offset) + _terrain.Land.GetHeight(position - offset);
        });
    }

    private void AddIfFree(MountainKind kind, Vector2 position)
    {
        for (var t = -1; t <= 1; t++)
        {
            var spot = position + kind.RidgeEndOffset * t;
            var radius = kind.Width / 2;
            if (_terrain.DistanceToWater.Sample(spot) < radius + 0.3f || _terrain.DistanceToSnowLine.Sample(spot) < radius + 1
                || _realm.DistanceToRoad.Sample(spot) < radius + 0.9f || _realm.DistanceToCity.Sample(spot) < radius + 4)
            {
                return;
            }
        }

        foreach (var (other, _) in _objects.GetNearbyObjects(position))
        {
            var otherKind = MountainKind.All[other.Kind];
            if (otherKind.GetDistanceToRidge(other.Position, position) < MinDistanceFactor * otherKind.Width
                || kind.GetDistanceToRidge(position, other.Position) < MinDistanceFactor * kind.Width)
                return;
        }

        var twin = _objects.GetNearbyObjects(position).Select(static neighbor => neighbor.Object).Where(item => item.Kind == kind.Id)
            .OrderBy(item => Vector2.DistanceSquared(item.Position, position)).FirstOrDefault();
        var hasSecondShape = twin.Kind >= MountainKind.Mountain && !twin.HasSecondShape;
        _objects.Add(new MapObject(MapObjects.MountainCategory, kind.Id, position) { HasSecondShape = hasSecondShape }, kind.Width);
    }
}
