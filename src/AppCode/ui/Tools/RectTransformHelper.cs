/// <summary>
/// Sets the anchors, offsets and pivots of UI elements; null is ignored. Corners are numbered like the keys of a number pad.
/// </summary>
[LuaVisible]
public static class RectTransformHelper
{
    public static void SetAnchor(UIRect? rect, float left, float right, float bottom, float top)
    {
        if (rect != null)
            (rect.AnchorMin, rect.AnchorMax) = (new Vector2(left, bottom), new Vector2(right, top));
    }

    /// <param name="edge">0: left, 1: right, 2: top, 3: bottom.</param>
    public static void SetSingleAnchor(UIRect? rect, int edge, float value)
    {
        if (rect == null)
            return;

        (rect.AnchorMin, rect.AnchorMax) = WithEdge(rect.AnchorMin, rect.AnchorMax, edge, value);
    }

    /// <param name="axis">0: horizontal, 1: vertical.</param>
    public static void SetAxisAnchor(UIRect? rect, int axis, float start, float end)
    {
        if (rect == null || axis is not (0 or 1))
            return;

        (rect.AnchorMin, rect.AnchorMax) = (WithAxis(rect.AnchorMin, axis, start), WithAxis(rect.AnchorMax, axis, end));
    }

    public static void SetOffset(UIRect? rect, float left, float right, float bottom, float top)
    {
        if (rect != null)
            (rect.OffsetMin, rect.OffsetMax) = (new Vector2(left, bottom), new Vector2(right, top));
    }

    /// <param name="edge">0: left, 1: right, 2: top, 3: bottom.</param>
    public static void SetSingleOffset(UIRect? rect, int edge, float value)
    {
        if (rect == null)
            return;

        (rect.OffsetMin, rect.OffsetMax) = WithEdge(rect.OffsetMin, rect.OffsetMax, edge, value);
    }

    /// <param name="axis">0: horizontal, 1: vertical.</param>
    public static void SetAxisOffset(UIRect? rect, int axis, float start, float end)
    {
        if (rect == null || axis is not (0 or 1))
            return;

        (rect.OffsetMin, rect.OffsetMax) = (WithAxis(rect.OffsetMin, axis, start), WithAxis(rect.OffsetMax, axis, end));
    }

    /// <param name="axis">0: horizontal, 1: vertical.</param>
    public static void SetAxisPivot(UIRect? rect, int axis, float value)
    {
        if (rect != null && axis is (0 or 1))
            rect.Pivot = WithAxis(rect.Pivot, axis, value);
    }

    /// <param name="corner">1 to 9, as on a number pad.</param>
    public static void SetCorner(UIRect? rect, int corner)
    {
        if (rect == null)
            return;

        var point = GetCornerAnchor(corner);
        (rect.AnchorMin, rect.AnchorMax) = (point, point);
    }

    /// <param name="corner">1 to 9, as on a number pad.</param>
    public static void SetCornerAndPos(UIRect? rect, int corner, float x, float y)
    {
        SetCorner(rect, corner);
        if (rect != null)
            rect.LocalPosition = new Vector3(x, y, 0);
    }

    /// <param name="corner">1 to 9, as on a number pad.</param>
    public static void SetCornerAndPivot(UIRect? rect, int corner, float x, float y)
    {
        SetCorner(rect, corner);
        if (rect != null)
            rect.Pivot = new Vector2(x, y);
    }

    /// <param name="corner">1 to 9, as on a number pad.</param>
    public static void SetCornerAll(UIRect? rect, int corner, float pivotX, float pivotY, float x, float y)
    {
        SetCornerAndPivot(rect, corner, pivotX, pivotY);
        if (rect != null)
            rect.LocalPosition = new Vector3(x, y, 0);
    }

    /// <summary>Fills the parent, with the given margins.</summary>
    public static void SetFullStrench(UIRect? rect, float left, float right, float bottom, float top)
    {
        if (rect != null)
            rect.Stretch(Vector2.Zero, Vector2.One, new Vector2(left, bottom), new Vector2(-right, -top));
    }

    /// <summary>Stretches the element along an edge or a center line of its parent.</summary>
    /// <param name="side">
    /// The number pad's keys at both ends of the line, such as 79 for the upper edge. Any other value fills the parent.
    /// </param>
    /// <param name="start">Margin at the start of the line.</param>
    /// <param name="end">Margin at the end of the line.</param>
    /// <param name="pos">Distance from the edge. Ignored on a center line.</param>
    /// <param name="size">Thickness.</param>
    public static void SetSingleStrench(UIRect? rect, int side, float start, float end, float pos, float size)
    {
        if (rect == null)
            return;

        // Position across the line: the anchor, as a fraction of the parent, and the element's two sides, relative to the anchor.
        var (axis, across, low, high) = side switch
        {
            13 => (0, 0f, pos, pos + size),
            46 => (0, 0.5f, -size / 2, size / 2),
            79 => (0, 1f, -pos - size, -pos),
            17 => (1, 0f, pos, pos + size),
            28 => (1, 0.5f, -size / 2, size / 2),
            39 => (1, 1f, -pos - size, -pos),
            _ => (-1, 0.5f, 0f, 0f),
        };
        rect.Pivot = axis switch
        {
            0 => new Vector2(0.5f, across),
            1 => new Vector2(across, 0.5f),
            _ => new Vector2(0.5f),
        };
        if (axis == 0)
            rect.Stretch(new Vector2(0, across), new Vector2(1, across), new Vector2(start, low), new Vector2(-end, high));
        else if (axis == 1)
            rect.Stretch(new Vector2(across, 0), new Vector2(across, 1), new Vector2(low, start), new Vector2(high, -end));
        else
            rect.Stretch(Vector2.Zero, Vector2.One, Vector2.Zero, Vector2.Zero);
    }

    private static Vector2 GetCornerAnchor(int corner) => corner is >= 1 and <= 9
        ? new Vector2((corner - 1) % 3, (corner - 1) / 3) * 0.5f
        : throw new ArgumentOutOfRangeException(nameof(corner), corner, "Corners go from 1 to 9");

    private static (Vector2 Min, Vector2 Max) WithEdge(Vector2 min, Vector2 max, int edge, float value) => (Edge)edge switch
    {
        Edge.Left => (min with { X = value }, max),
        Edge.Right => (min, max with { X = value }),
        Edge.Top => (min, max with { Y = value }),
        Edge.Bottom => (min with { Y = value }, max),
        _ => (min, max),
    };

    private static Vector2 WithAxis(Vector2 vector, int axis, float value)
    {
        vector[axis] = value;
        return vector;
    }

    private enum Edge
    {
        Left,
        Right,
        Top,
        Bottom,
    }
}
