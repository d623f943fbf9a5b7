using System.Runtime.InteropServices;

namespace Platform;

/// <summary>Pieces of ground, and the gaps that join those that touch.</summary>
internal sealed class WayPieces
{
    /// <summary>Nobody gets through a shorter gap.</summary>
    private const float Narrowest = 1e-3f;

    private readonly List<WayPiece> _pieces = [];

    private readonly List<WayGap> _gaps = [];
    private readonly List<WaySide> _sides = [];

    /// <summary>For each side its piece, and the earlier side on the same line.</summary>
    private readonly List<(int Piece, int Earlier)> _touching = [];

    /// <summary>The latest side on each line, or -1.</summary>
    private readonly List<int> _lines = [];

    /// <summary>For each choice of areas the pieces' parts of the ground that hang together.</summary>
    private readonly Dictionary<int, int[]> _islands = [];

    public int Count => _pieces.Count;

    public ReadOnlySpan<WayPiece> All => CollectionsMarshal.AsSpan(_pieces);

    public ReadOnlySpan<WayGap> Gaps => CollectionsMarshal.AsSpan(_gaps);

    public ReadOnlySpan<WaySide> SidesOf(int piece) =>
        CollectionsMarshal.AsSpan(_sides).Slice(_pieces[piece].FirstSide, _pieces[piece].SideCount);

    public void Clear()
    {
        _pieces.Clear();
        _gaps.Clear();
        _sides.Clear();
        _touching.Clear();
        _lines.Clear();
        _islands.Clear();
    }

    public void Add(ReadOnlySpan<WaySide> sides, int areaBit)
    {
        var piece = _pieces.Count;
        _pieces.Add(new WayPiece { FirstSide = _sides.Count, SideCount = sides.Length, AreaBit = areaBit, FirstGap = -1 });
        foreach (var side in sides)
        {
            while (_lines.Count <= side.Line)
                _lines.Add(-1);

            _touching.Add((piece, _lines[side.Line]));
            _lines[side.Line] = _sides.Count;
            _sides.Add(side);
        }

        for (var side = _sides.Count - sides.Length; side < _sides.Count; side++)
        {
            for (var other = _touching[side].Earlier; other >= 0; other = _touching[other].Earlier)
                Join(side, other);
        }
    }

    /// <summary>Tells for each piece which part of the ground it belongs to, if one walks on some areas only.</summary>
    public int[] IslandsOf(int areaMask)
    {
        if (!_islands.TryGetValue(areaMask, out var islands))
            _islands[areaMask] = islands = FindIslands(areaMask);
        return islands;
    }

    /// <summary>The nearest place on a piece.</summary>
    public Vector3 Nearest(int piece, Vector3 point)
    {
        var sides = SidesOf(piece);
        var nearest = WayMath.Nearest(point, sides[0].Start, sides[1].Start, sides[2].Start);
        for (var i = 3; i < sides.Length; i++)
        {
            var place = WayMath.Nearest(point, sides[0].Start, sides[i - 1].Start, sides[i].Start);
            if (Vector3.DistanceSquared(point, place) < Vector3.DistanceSquared(point, nearest))
                nearest = place;
        }

        return nearest;
    }

    /// <summary>The place on an island that lies nearest to a point, and its piece.</summary>
    public (int Piece, Vector3 Place) FindNearest(int[] islands, int island, Vector3 point)
    {
        var (nearest, place, distance) = (-1, point, float.PositiveInfinity);
        for (var piece = 0; piece < islands.Length; piece++)
        {
            if (islands[piece] != island)
                continue;

            var here = Nearest(piece, point);
            if (Vector3.DistanceSquared(here, point) < distance)
                (nearest, place, distance) = (piece, here, Vector3.DistanceSquared(here, point));
        }

        return (nearest, place);
    }

    private int[] FindIslands(int areaMask)
    {
        var islands = new int[_pieces.Count];
        var waiting = new Stack<int>();
        for (var first = 0; first < islands.Length; first++)
        {
            Reach(first, first + 1);
            while (waiting.TryPop(out var piece))
            {
                for (var gap = _pieces[piece].FirstGap; gap >= 0; gap = _gaps[gap].Next)
                    Reach(_gaps[gap].To, first + 1);
            }
        }

        return islands;

        void Reach(int piece, int island)
        {
            if (islands[piece] != 0 || (_pieces[piece].AreaBit & areaMask) == 0)
                return;

            islands[piece] = island;
            waiting.Push(piece);
        }
    }

    /// <summary>Joins two sides on one line where they overlap.</summary>
    private void Join(int side, int other)
    {
        var (piece, otherPiece) = (_touching[side].Piece, _touching[other].Piece);
        if (piece == otherPiece)
            return;

        var start = _sides[side].Start;
        var along = EndOf(side) - start;
        var length = along.Length();
        var one = Vector3.Dot(_sides[other].Start - start, along) / (length * length);
        var two = Vector3.Dot(EndOf(other) - start, along) / (length * length);
        var (low, high) = (Math.Clamp(Math.Min(one, two), 0, 1), Math.Clamp(Math.Max(one, two), 0, 1));
        if (!((high - low) * length >= Narrowest))
            return;

        var (left, right) = (start + along * low, start + along * high);
        AddGap(piece, otherPiece, left, right);
        AddGap(otherPiece, piece, right, left);
    }

    private Vector3 EndOf(int side)
    {
        var piece = _pieces[_touching[side].Piece];
        return _sides[side + 1 < piece.FirstSide + piece.SideCount ? side + 1 : piece.FirstSide].Start;
    }

    private void AddGap(int from, int to, Vector3 left, Vector3 right)
    {
        ref var piece = ref CollectionsMarshal.AsSpan(_pieces)[from];
        _gaps.Add(new WayGap(to, left, right, piece.FirstGap));
        piece.FirstGap = _gaps.Count - 1;
    }
}
