namespace Artwork.Maps;

/// <summary>Places the mountains.</summary>
/// <remarks>
/// They follow the ridges of the terrain, starting with the highest, and are so close that their slopes join. Valleys, roads, cities and
/// water stay free, and so does the border of permanent snow, where white slopes would meet green ones.
/// </remarks>
internal sealed class MountainRanges
{
    /// <summary>The minimum distance between a mountain and the ridges of others, as a fraction of its width.</summary>
    private const float MinDistance = 0.34f;

    private readonly Terrain _terrain;
    private readonly Realm _realm;
    private readonly MapObjects _pieces;
    private readonly Noise _noise;

    private MountainRanges(Terrain terrain, Realm realm, MapObjects pieces, uint seed) =>
        (_terrain, _realm, _pieces, _noise) = (terrain, realm, pieces, new Noise(seed));

    public static void Place(Terrain terrain, Realm realm, MapObjects pieces, uint seed) =>
        new MountainRanges(terrain, realm, pieces, seed).Place();

    private void Place()
    {
        RaiseSources();
        const float step = 1.8f;
        var count = (int)(_terrain.Size / step);
        var places = new (Vector2 Place, float Height)[count * count];
        Parallel.For(0, places.Length, i =>
        {
            var place = Shift(new Vector2(i % count, i / count) * step);
            places[i] = (place, HeightAt(place));
        });
        places = [.. places.Where(static place => place.Height > 0).OrderByDescending(static place => place.Height)];

        // First the large mountains, then smaller ones in the gaps.
        foreach (var isFirst in (ReadOnlySpan<bool>)[true, false])
        {
            foreach (var (place, height) in places)
            {
                if (KindAt(place, height, isFirst) is not 0 and var kind)
                    TryAdd(MountainKind.All[kind], place);
            }
        }
    }

    /// <summary>Places a rock at the source of each river.</summary>
    private void RaiseSources()
    {
        foreach (var place in _terrain.Waters.Sources)
        {
            var kind = MountainKind.All[_terrain.Climate.IsDesert(place) ? MountainKind.Pillar : MountainKind.Crag];
            if (_realm.DistanceToRoad.At(place) > kind.Width && _realm.DistanceToCity.At(place) > kind.Width + 4)
                _pieces.Add(new MapObject(MapObjects.Mountains, kind.Kind, place), kind.Width);
        }
    }

    private Vector2 Shift(Vector2 place) => place + 0.8f * new Vector2(_noise.At(place.X * 2.7f, place.Y), _noise.At(place.Y * 3.1f, place.X));

    /// <summary>
    /// The height that determines the type of mountain. It exaggerates ridges and valleys, and is 0 at the bottom of a valley.
    /// </summary>
    private float HeightAt(Vector2 place)
    {
        const float reach = 6;
        var (height, around) = (_terrain.Erosion.At(place), 0f);
        for (var i = 0; i < 8; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 8);
            around += _terrain.Erosion.At(place + new Vector2(cos, sin) * reach) / 8;
        }

        return height - around < -0.7f ? 0 : height + 1.2f * (height - around);
    }

    /// <summary>The type of mountain for a position, or 0 for none.</summary>
    private int KindAt(Vector2 place, float height, bool isFirst)
    {
        var chance = (_noise.At(place.X * 0.37f, place.Y * 0.41f) + 1) / 2;
        if (_terrain.Climate.IsDesert(place))
            return DesertKind(height, chance);
        return isFirst ? KindOf(place, height, chance) : FillerOf(place, height);
    }

    private int KindOf(Vector2 place, float height, float chance) => height switch
    {
        > 15 => chance < 0.55f ? MountainKind.Massif : MountainKind.FirstRidge + RidgeAt(place),
        > 10 => chance < 0.35f ? MountainKind.HighMountain : MountainKind.FirstRidge + RidgeAt(place),
        > 7.5f => chance < 0.5f ? MountainKind.Mountain : MountainKind.HighMountain,
        > 6 => MountainKind.Mountain,
        > 4.8f => chance < 0.5f ? MountainKind.WideHill : MountainKind.Hill,
        _ => 0,
    };

    private int FillerOf(Vector2 place, float height) =>
        height > 5.5f && _pieces.DistanceToMountain(place, MountainKind.Mountain) < 1 ? MountainKind.Crag : height > 5 ? MountainKind.Hill : 0;

    /// <summary>The type of mountain in a desert: table mountains, or dunes where the land is flat.</summary>
    private static int DesertKind(float height, float chance) => height switch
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
    private int RidgeAt(Vector2 place)
    {
        return Enumerable.Range(0, MountainKind.Ridges).MaxBy(i =>
        {
            var offset = MountainKind.All[MountainKind.FirstRidge + i].HalfRidge * 2;
            return _terrain.Erosion.At(place + offset) + _terrain.Erosion.At(place - offset);
        });
    }

    private void TryAdd(MountainKind kind, Vector2 place)
    {
        for (var part = -1; part <= 1; part++)
        {
            var spot = place + kind.HalfRidge * part;
            var reach = kind.Width / 2;
            if (_terrain.DistanceToWater.At(spot) < reach + 0.3f || _terrain.DistanceToSnowLine.At(spot) < reach + 1
                || _realm.DistanceToRoad.At(spot) < reach + 0.9f || _realm.DistanceToCity.At(spot) < reach + 4)
            {
                return;
            }
        }

        foreach (var (other, _) in _pieces.Near(place))
        {
            var theirs = MountainKind.All[other.Kind];
            if (theirs.DistanceToRidge(other.Position, place) < MinDistance * theirs.Width
                || kind.DistanceToRidge(place, other.Position) < MinDistance * kind.Width)
                return;
        }

        var twin = _pieces.Near(place).Select(static near => near.Piece).Where(piece => piece.Kind == kind.Kind)
            .OrderBy(piece => Vector2.DistanceSquared(piece.Position, place)).FirstOrDefault();
        var hasSecondShape = twin.Kind >= MountainKind.Mountain && !twin.HasSecondShape;
        _pieces.Add(new MapObject(MapObjects.Mountains, kind.Kind, place) { HasSecondShape = hasSecondShape }, kind.Width);
    }
}
