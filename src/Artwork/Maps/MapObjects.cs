namespace Artwork.Maps;

/// <summary>The objects on the map, and the space that they need.</summary>
internal sealed class MapObjects
{
    public const byte Mountains = 1;
    public const byte Trees = 2;

    private const int BucketSize = 8;

    private readonly List<(MapObject Piece, float Width)>[] _buckets;
    private readonly int _bucketsPerSide;

    public MapObjects(int size)
    {
        _bucketsPerSide = size / BucketSize + 2;
        _buckets = [.. Enumerable.Range(0, _bucketsPerSide * _bucketsPerSide).Select(static _ => new List<(MapObject, float)>())];
    }

    public List<MapObject> All { get; } = [];

    public void Add(MapObject piece, float width)
    {
        All.Add(piece);
        Reserve(piece, width);
    }

    /// <summary>Keeps a circular area free.</summary>
    public void Reserve(Vector2 place, float width) => Reserve(new MapObject(0, 0, place), width);

    /// <summary>Whether a mountain prevents armies from entering a position.</summary>
    public bool IsBlocked(Vector2 place) => DistanceToMountain(place) < -0.6f;

    /// <summary>Whether another object is closer than half the width.</summary>
    public bool IsTaken(Vector2 place, float width)
    {
        foreach (var (piece, other) in Near(place))
        {
            if (DistanceTo(piece, other, place) < width / 2)
                return true;
        }

        return false;
    }

    /// <summary>
    /// The distance to the foot of the nearest mountain within a range of types; negative on a mountain. At most about 8 squares.
    /// </summary>
    public float DistanceToMountain(Vector2 place, int firstKind = MountainKind.Hill, int lastKind = MountainKind.Pillar)
    {
        var nearest = (float)BucketSize;
        foreach (var (piece, width) in Near(place))
        {
            if (piece.PathType == Mountains && piece.Kind >= firstKind && piece.Kind <= lastKind)
                nearest = Math.Min(nearest, DistanceTo(piece, width, place));
        }

        return nearest;
    }

    public IEnumerable<(MapObject Piece, float Width)> Near(Vector2 place)
    {
        var (x, y) = ((int)place.X / BucketSize, (int)place.Y / BucketSize);
        for (var j = Math.Max(0, y - 1); j <= Math.Min(_bucketsPerSide - 1, y + 1); j++)
        {
            for (var i = Math.Max(0, x - 1); i <= Math.Min(_bucketsPerSide - 1, x + 1); i++)
            {
                foreach (var other in _buckets[j * _bucketsPerSide + i])
                    yield return other;
            }
        }
    }

    private static float DistanceTo(MapObject piece, float width, Vector2 place) => piece.PathType == Mountains
        ? MountainKind.All[piece.Kind].DistanceTo(piece.Position, place)
        : Vector2.Distance(piece.Position, place) - width / 2;

    private void Reserve(MapObject piece, float width) =>
        _buckets[(int)piece.Position.Y / BucketSize * _bucketsPerSide + (int)piece.Position.X / BucketSize].Add((piece, width));
}
