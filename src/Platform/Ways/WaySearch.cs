using System.Runtime.CompilerServices;

namespace Platform;

/// <summary>Finds a short way from piece to piece and pulls it tight. It keeps its memory for the next search.</summary>
internal sealed class WaySearch
{
    /// <summary>Above 1 the search hurries towards the end, for ways that are hardly longer.</summary>
    private const float Haste = 1.1f;

    private readonly PriorityQueue<int, float> _waiting = new();
    private readonly List<(Vector3 Left, Vector3 Right)> _gaps = [];
    private Step[] _steps = [];
    private int _search;

    /// <summary>Adds the corners of the way after its start. There must be a way.</summary>
    public void Find(WayPieces pieces, int first, Vector3 from, int last, Vector3 to, int areaMask, List<Vector3> corners)
    {
        if (!IsStraight(pieces, first, Within(pieces, first, from), last, Within(pieces, last, to), areaMask))
            GoRound(pieces, first, from, last, to, areaMask, corners);
        AddCorner(corners, to);
    }

    /// <summary>Whether nothing lies between two places. The search below may bend on open ground of many pieces.</summary>
    private static bool IsStraight(WayPieces pieces, int first, Vector3 from, int last, Vector3 to, int areaMask)
    {
        var all = pieces.All;
        var gaps = pieces.Gaps;
        var piece = first;
        for (var count = 0; piece != last; count++)
        {
            // A corner on the line counts as left of it, so that nobody goes to and fro along an edge, or straight up to a bridge.
            var index = all[piece].FirstGap;
            while (index >= 0 && !((all[gaps[index].To].AreaBit & areaMask) != 0
                && WayMath.Turn(from, to, gaps[index].Left) >= 0 && WayMath.Turn(from, to, gaps[index].Right) < 0))
            {
                index = gaps[index].Next;
            }

            // Rounding must not lead it in a circle.
            if (index < 0 || count == all.Length)
                return false;
            piece = gaps[index].To;
        }

        return true;
    }

    /// <summary>A place a little within its piece: from a corner, or along an edge, the line might never cross it.</summary>
    private static Vector3 Within(WayPieces pieces, int piece, Vector3 place)
    {
        var middle = Vector3.Zero;
        var sides = pieces.SidesOf(piece);
        foreach (var side in sides)
            middle += side.Start / sides.Length;
        return Vector3.Lerp(place, middle, Math.Min(1e-3f, 1e-3f / Vector3.Distance(place, middle)));
    }

    private void GoRound(WayPieces pieces, int first, Vector3 from, int last, Vector3 to, int areaMask, List<Vector3> corners)
    {
        Walk(pieces, first, from, last, to, areaMask);
        _gaps.Clear();
        _gaps.Add((to, to));
        for (var piece = last; piece != first; piece = _steps[piece].From)
        {
            var gap = pieces.Gaps[_steps[piece].Gap];
            _gaps.Add((gap.Left, gap.Right));
        }

        _gaps.Reverse();
        PullTight(from, corners);
    }

    /// <summary>Spreads from the first piece until the last is reached.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void Walk(WayPieces pieces, int first, Vector3 from, int last, Vector3 to, int areaMask)
    {
        if (_steps.Length < pieces.Count)
            _steps = new Step[pieces.Count * 2];
        var all = pieces.All;
        var gaps = pieces.Gaps;
        var (steps, search) = (_steps, ++_search);
        steps[first] = new Step { Search = search, Entry = from };
        _waiting.Clear();
        _waiting.Enqueue(first, 0);
        while (_waiting.TryDequeue(out var piece, out _) && piece != last)
        {
            ref var step = ref steps[piece];
            if (step.IsDone)
                continue;

            step.IsDone = true;
            for (var index = all[piece].FirstGap; index >= 0; index = gaps[index].Next)
            {
                ref readonly var gap = ref gaps[index];
                ref var next = ref steps[gap.To];
                var isNew = next.Search != search;
                if ((all[gap.To].AreaBit & areaMask) == 0 || !isNew && next.IsDone)
                    continue;

                var entry = WayMath.Cross(step.Entry, to, gap.Left, gap.Right);
                var length = step.Length + Vector3.Distance(step.Entry, entry);
                if (!isNew && next.Length <= length)
                    continue;

                next = new Step { Search = search, Entry = entry, Length = length, From = piece, Gap = index };
                _waiting.Enqueue(gap.To, length + Vector3.Distance(entry, to) * Haste);
            }
        }
    }

    /// <summary>
    /// Keeps the widest view from the last corner through the gaps; where a gap lies outside it, the way turns round the view's
    /// edge.
    /// </summary>
    private void PullTight(Vector3 from, List<Vector3> corners)
    {
        var (corner, left, right) = (from, from, from);
        var (leftGap, rightGap) = (-1, -1);
        for (var i = 0; i < _gaps.Count; i++)
        {
            var (nextLeft, nextRight) = _gaps[i];
            var narrowsRight = WayMath.Turn(corner, right, nextRight) >= 0;
            var narrowsLeft = WayMath.Turn(corner, left, nextLeft) <= 0;
            if (narrowsRight && corner != right && WayMath.Turn(corner, left, nextRight) > 0)
                (corner, i) = (left, leftGap);
            else if (narrowsLeft && corner != left && WayMath.Turn(corner, right, nextLeft) < 0)
                (corner, i) = (right, rightGap);
            else
            {
                if (narrowsRight)
                    (right, rightGap) = (nextRight, i);
                if (narrowsLeft)
                    (left, leftGap) = (nextLeft, i);
                continue;
            }

            AddCorner(corners, corner);
            (left, right, leftGap, rightGap) = (corner, corner, i, i);
        }
    }

    private static void AddCorner(List<Vector3> corners, Vector3 place)
    {
        if (!corners[^1].IsAt(place))
            corners.Add(place);
    }

    /// <summary>How a piece was reached.</summary>
    private struct Step
    {
        /// <summary>The search that wrote this; others have not been here yet.</summary>
        public int Search;
        public bool IsDone;
        public int From;
        public int Gap;
        public Vector3 Entry;
        public float Length;
    }
}
