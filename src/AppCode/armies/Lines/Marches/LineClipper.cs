using GameEngine.SceneNS;

/// <summary>Clips lines to the part of the ground that the camera sees.</summary>
internal sealed class LineClipper
{
    /// <summary>Minimum length in world units. Shorter lines count as points.</summary>
    public const float MinLineLength = 0.01f;

    private readonly Vector3[] _corners = new Vector3[4];
    private readonly Line[] _edges = new Line[4];
    private Area _visibleArea;

    /// <summary>The centers of the four corner cells, in order around the visible area.</summary>
    public ReadOnlySpan<Vector3> Corners => _corners;

    public void SetVisibleArea(int startRow, int startColumn, int endRow, int endColumn)
    {
        _corners[0] = HexCoordinates.RCToWorld(startRow, startColumn);
        _corners[1] = HexCoordinates.RCToWorld(startRow, endColumn);
        _corners[2] = HexCoordinates.RCToWorld(endRow, endColumn);
        _corners[3] = HexCoordinates.RCToWorld(endRow, startColumn);
        for (var i = 0; i < _edges.Length; i++)
            _edges[i] = GetLineThrough(_corners[i], _corners[(i + 1) % _corners.Length]);
        _visibleArea = Area.FromPoints(_corners);
    }

    /// <summary>Clips a line to the visible area. Returns false if it is completely outside.</summary>
    public bool TryClip(ref Vector3 start, ref Vector3 end)
    {
        var (isStartInside, isEndInside) = (_visibleArea.Contains(start.X, start.Z), _visibleArea.Contains(end.X, end.Z));
        if (isStartInside && isEndInside)
            return true;

        Span<Vector3> intersections = stackalloc Vector3[_edges.Length];
        intersections = intersections[..FindIntersections(start, end, intersections)];
        if (isStartInside)
            return TryClipOneEnd(start, ref end, intersections);
        return isEndInside ? TryClipOneEnd(end, ref start, intersections) : TryClipBothEnds(ref start, ref end, intersections);
    }

    private static Line GetLineThrough(Vector3 a, Vector3 b) =>
        PointLineOperate.Point2DToLine(PointLineOperate.ToPoint(a), PointLineOperate.ToPoint(b));

    /// <summary>If the inside end is close to an edge, that edge may be intersected, too. So the farthest intersection is used.</summary>
    private static bool TryClipOneEnd(Vector3 insideEnd, ref Vector3 outsideEnd, ReadOnlySpan<Vector3> intersections)
    {
        var longest = MinLineLength;
        foreach (var intersection in intersections)
        {
            var length = Vector3.Distance(intersection, insideEnd);
            if (length > longest)
                (outsideEnd, longest) = (intersection, length);
        }

        return outsideEnd.X != 0 || outsideEnd.Z != 0;
    }

    /// <summary>Near a corner, more than two edges may be intersected. The two intersections that are farthest apart are used.</summary>
    private static bool TryClipBothEnds(ref Vector3 start, ref Vector3 end, ReadOnlySpan<Vector3> intersections)
    {
        var (first, second, longest) = (start, end, MinLineLength);
        for (var i = 1; i < intersections.Length; i++)
        {
            for (var j = 0; j < i; j++)
            {
                var length = Vector3.Distance(intersections[i], intersections[j]);
                if (length > longest)
                    (first, second, longest) = (intersections[j], intersections[i], length);
            }
        }

        if (longest == MinLineLength)
            return false;

        var isReversed = Vector3.Distance(first, end) < Vector3.Distance(second, end);
        (start, end) = isReversed ? (second, first) : (first, second);
        return true;
    }

    private int FindIntersections(Vector3 start, Vector3 end, Span<Vector3> intersections)
    {
        var (line, lineArea, count) = (GetLineThrough(start, end), Area.FromPoints([start, end]), 0);
        foreach (var edge in _edges)
        {
            var point = PointLineOperate.GetIntersectPoint(line, edge);
            if (!point.IsNull() && lineArea.Contains(point.x, point.y) && _visibleArea.Contains(point.x, point.y))
                intersections[count++] = new Vector3((float)point.x, 0, (float)point.y);
        }

        return count;
    }

    /// <summary>A rectangle, rounded outward to whole world units. Its edges are inclusive.</summary>
    private readonly record struct Area(float MinX, float MaxX, float MinZ, float MaxZ)
    {
        public static Area FromPoints(ReadOnlySpan<Vector3> points)
        {
            var (min, max) = (points[0], points[0]);
            foreach (var point in points)
                (min, max) = (Vector3.Min(min, point), Vector3.Max(max, point));
            return new Area(MathF.Floor(min.X), MathF.Ceiling(max.X), MathF.Floor(min.Z), MathF.Ceiling(max.Z));
        }

        public bool Contains(double x, double z) => x >= MinX && x <= MaxX && z >= MinZ && z <= MaxZ;
    }
}
