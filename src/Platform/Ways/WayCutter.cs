namespace Platform;

/// <summary>Cuts holes out of convex pieces of ground, which leaves more such pieces.</summary>
internal static class WayCutter
{
    /// <summary>Nearer to a cut is on it.</summary>
    private const float Near = 1e-4f;

    /// <summary>Twice the area of a piece that is not worth keeping.</summary>
    private const float Speck = 1e-5f;

    /// <param name="lines">The number of lines so far.</param>
    public static List<WaySide[]> Cut(List<WaySide[]> pieces, WayHole hole, ref int lines)
    {
        var left = new List<WaySide[]>();
        foreach (var piece in pieces)
            Cut(piece, hole, ref lines, left);
        return left;
    }

    private static void Cut(WaySide[] piece, WayHole hole, ref int lines, List<WaySide[]> left)
    {
        var (first, rest) = (left.Count, piece);
        for (var side = 0; side < hole.Corners.Length; side++)
        {
            var line = lines++;
            var outer = Clip(rest, hole, side, 1, line);
            rest = Clip(rest, hole, side, -1, line);
            if (IsSpeck(rest))
            {
                // The piece lies beside the hole and stays whole.
                left.RemoveRange(first, left.Count - first);
                left.Add(piece);
                return;
            }

            if (!IsSpeck(outer))
                left.Add(outer);
        }
    }

    /// <summary>The part of a piece on one side of a cut.</summary>
    private static WaySide[] Clip(WaySide[] piece, WayHole hole, int side, int sign, int line)
    {
        var kept = new List<WaySide>(piece.Length + 1);
        for (var i = 0; i < piece.Length; i++)
        {
            var (here, next) = (piece[i], piece[(i + 1) % piece.Length]);
            var (distance, nextDistance) = (Distance(here), Distance(next));
            if (distance > 0 || distance == 0 && nextDistance >= 0)
                kept.Add(here);
            else if (distance == 0)
                kept.Add(here with { Line = line });

            if (distance * nextDistance < 0)
            {
                var crossing = Vector3.Lerp(here.Start, next.Start, distance / (distance - nextDistance));
                kept.Add(new WaySide(crossing, distance > 0 ? line : here.Line));
            }
        }

        return [.. kept];

        float Distance(WaySide corner)
        {
            var distance = hole.DistanceOutside(side, corner.Start) * sign;
            return MathF.Abs(distance) < Near ? 0 : distance;
        }
    }

    private static bool IsSpeck(WaySide[] piece)
    {
        var area = 0f;
        for (var i = 2; i < piece.Length; i++)
            area += WayMath.Turn(piece[0].Start, piece[i].Start, piece[i - 1].Start);
        return area < Speck;
    }
}
