namespace Artwork.Maps;

/// <summary>The objects on the map, and the space that they need.</summary>
internal sealed class MapObjects
{
    public const byte MountainCategory = 1;
    public const byte TreeCategory = 2;

    private const int BucketSize = 8;

    private readonly List<(MapObject Object, float Width)>[] _buckets;
    private readonly int _bucketsPerSide;

    public MapObjects(int size)
    {
        _bucketsPerSide = size / BucketSize + 2;
        _buckets = [.. Enumerable.Range(0, _bucketsPerSide * _bucketsPerSide).Select(static _ => new List<(MapObject, float)>())];
    }

    public List<MapObject> All { get; } = [];

    public void Add(MapObject item, float width)
    {
        All.Add(item);
        ReserveArea(item, width);
    }

    /// <summary>Keeps a circular area free.</summary>
    public void ReserveArea(Vector2 position, float width) => ReserveArea(new MapObject(0, 0, position), width);

    /// <summary>Whether a mountain prevents armies from entering a position.</summary>
    public bool IsBlocked(Vector2 position) => GetDistanceToMountain(position) < -0.6f;

    /// <summary>Whether an object of this width would overlap another one.</summary>
    public bool IsTaken(Vector2 position, float width) => FindNearest(position, maxDistance: width / 2) != null;

    /// <summary>
    /// The distance in map squares to the foot of the nearest mountain within a range of types; negative on a mountain, and at most 8.
    /// </summary>
    public float GetDistanceToMountain(Vector2 position, int firstKind = MountainKind.Hill, int lastKind = MountainKind.Pillar)
    {
        var nearest = (float)BucketSize;
        foreach (var (item, width) in GetNearbyObjects(position))
        {
            if (item.Category == MountainCategory && item.Kind >= firstKind && item.Kind <= lastKind)
                nearest = Math.Min(nearest, GetDistance(item, width, position));
        }

        return nearest;
    }

    /// <summary>The nearest object or reserved area within a distance in map squares, or null.</summary>
    public MapObject? FindNearest(Vector2 position, float maxDistance)
    {
        MapObject? nearest = null;
        foreach (var (item, width) in GetNearbyObjects(position))
        {
            if (GetDistance(item, width, position) is var distance && distance < maxDistance)
                (nearest, maxDistance) = (item, distance);
        }

        return nearest;
    }

    public IEnumerable<(MapObject Object, float Width)> GetNearbyObjects(Vector2 position)
    {
        var (x, y) = ((int)position.X / BucketSize, (int)position.Y / BucketSize);
        for (var j = Math.Max(0, y - 1); j <= Math.Min(_bucketsPerSide - 1, y + 1); j++)
        {
            for (var i = Math.Max(0, x - 1); i <= Math.Min(_bucketsPerSide - 1, x + 1); i++)
            {
                foreach (var other in _buckets[j * _bucketsPerSide + i])
                    yield return other;
            }
        }
    }

    private static float GetDistance(MapObject item, float width, Vector2 position) => item.Category == MountainCategory
        ? MountainKind.All[item.Kind].DistanceTo(item.Position, position)
        : Vector2.Distance(item.Position, position) - width / 2;

    private void ReserveArea(MapObject item, float width) =>
        _buckets[(int)item.Position.Y / BucketSize * _bucketsPerSide + (int)item.Position.X / BucketSize].Add((item, width));
}
