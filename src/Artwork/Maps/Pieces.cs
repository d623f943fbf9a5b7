namespace Artwork.Maps;

/// <summary>What stands on the land, and the room that it takes.</summary>
internal sealed class Pieces
{
    public const byte Mountains = 1;
    public const byte Trees = 2;

    private const int Bucket = 8;

    private readonly List<(Piece Piece, float Width)>[] _buckets;
    private readonly int _bucketsPerSide;

    public Pieces(int size)
    {
        _bucketsPerSide = size / Bucket + 2;
        _buckets = [.. Enumerable.Range(0, _bucketsPerSide * _bucketsPerSide).Select(static _ => new List<(Piece, float)>())];
    }

    public List<Piece> All { get; } = [];

    public void Add(Piece piece, float width)
    {
        All.Add(piece);
        Reserve(piece, width);
    }

    /// <summary>Keeps a round place free.</summary>
    public void Reserve(Vector2 place, float width) => Reserve(new Piece(0, 0, place), width);

    /// <summary>Whether an army can't cross a place.</summary>
    public bool IsBlocked(Vector2 place) => ToMountain(place) < -0.6f;

    /// <summary>Whether less than this is free around a place.</summary>
    public bool IsTaken(Vector2 place, float width)
    {
        foreach (var (piece, other) in Near(place))
        {
            if (DistanceTo(piece, other, place) < width / 2)
                return true;
        }

        return false;
    }

    /// <summary>The distance to the foot of the nearest mountain of some kinds, below 0 on it; at most some 8 squares are seen.</summary>
    public float ToMountain(Vector2 place, int firstKind = MountainKind.Hill, int lastKind = MountainKind.Pillar)
    {
        var nearest = (float)Bucket;
        foreach (var (piece, width) in Near(place))
        {
            if (piece.Path == Mountains && piece.Kind >= firstKind && piece.Kind <= lastKind)
                nearest = Math.Min(nearest, DistanceTo(piece, width, place));
        }

        return nearest;
    }

    public IEnumerable<(Piece Piece, float Width)> Near(Vector2 place)
    {
        var (x, y) = ((int)place.X / Bucket, (int)place.Y / Bucket);
        for (var j = Math.Max(0, y - 1); j <= Math.Min(_bucketsPerSide - 1, y + 1); j++)
        {
            for (var i = Math.Max(0, x - 1); i <= Math.Min(_bucketsPerSide - 1, x + 1); i++)
            {
                foreach (var other in _buckets[j * _bucketsPerSide + i])
                    yield return other;
            }
        }
    }

    private static float DistanceTo(Piece piece, float width, Vector2 place) => piece.Path == Mountains
        ? MountainKind.All[piece.Kind].DistanceTo(piece.Place, place)
        : Vector2.Distance(piece.Place, place) - width / 2;

    private void Reserve(Piece piece, float width) =>
        _buckets[(int)piece.Place.Y / Bucket * _bucketsPerSide + (int)piece.Place.X / Bucket].Add((piece, width));
}
