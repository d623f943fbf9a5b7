/// <summary>Ties screen elements to their parents in one call. Corners are named by the keys of a number pad; no rectangle, no effect.</summary>
[LuaVisible]
public static class RectTransformHelper
{
    private enum Edge
    {
        Left,
        Right,
        Top,
        Bottom,
    }

    public static void SetAnchor(UIRect? rect, float left, float right, float bottom, float top)
    {
        if (rect != null)
            (rect.AnchorMin, rect.AnchorMax) = (new Vector2(left, bottom), new Vector2(right, top));
    }

    /// <param name="edge">0 left, 1 right, 2 top, 3 bottom.</param>
    public static void SetSingleAnchor(UIRect? rect, int edge, float value)
    {
        if (rect == null)
            return;

        (rect.AnchorMin, rect.AnchorMax) = WithEdge(rect.AnchorMin, rect.AnchorMax, edge, value);
    }

    /// <param name="axis">0 horizontal, 1 vertical.</param>
    public static void SetAxisAnchor(UIRect? rect, int axis, float start, float end)
    {
        if (rect == null || axis is not (0 or 1))
            return;

        (rect.AnchorMin, rect.AnchorMax) = (With(rect.AnchorMin, axis, start), With(rect.AnchorMax, axis, end));
    }

    public static void SetOffset(UIRect? rect, float left, float right, float bottom, float top)
    {
        if (rect != null)
            (rect.OffsetMin, rect.OffsetMax) = (new Vector2(left, bottom), new Vector2(right, top));
    }

    /// <param name="edge">0 left, 1 right, 2 top, 3 bottom.</param>
    public static void SetSingleOffset(UIRect? rect, int edge, float value)
    {
        if (rect == null)
            return;

        (rect.OffsetMin, rect.OffsetMax) = WithEdge(rect.OffsetMin, rect.OffsetMax, edge, value);
    }

    /// <param name="axis">0 horizontal, 1 vertical.</param>
    public static void SetAxisOffset(UIRect? rect, int axis, float start, float end)
    {
        if (rect == null || axis is not (0 or 1))
            return;

        (rect.OffsetMin, rect.OffsetMax) = (With(rect.OffsetMin, axis, start), With(rect.OffsetMax, axis, end));
    }

    /// <param name="axis">0 horizontal, 1 vertical.</param>
    public static void SetAxisPivot(UIRect? rect, int axis, float value)
    {
        if (rect != null && axis is (0 or 1))
            rect.Pivot = With(rect.Pivot, axis, value);
    }

    /// <param name="corner">1 to 9, as on a number pad.</param>
    public static void SetCorner(UIRect? rect, int corner)
    {
        if (rect == null)
            return;

        var point = CornerOf(corner);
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

    /// <summary>Fills the parent but for these distances from its edges.</summary>
    public static void SetFullStrench(UIRect? rect, float left, float right, float bottom, float top)
    {
        if (rect != null)
            rect.Stretch(Vector2.Zero, Vector2.One, new Vector2(left, bottom), new Vector2(-right, -top));
    }

    /// <summary>Stretches along a line through the parent.</summary>
    /// <param name="side">The keys at both ends of the line, such as 79 for the upper edge; any other fills the parent.</param>
    /// <param name="start">Free room at the line's beginning.</param>
    /// <param name="end">Free room at its end.</param>
    /// <param name="pos">Distance from the edge; without effect in the middle.</param>
    /// <param name="size">Thickness.</param>
    public static void SetSingleStrench(UIRect? rect, int side, float start, float end, float pos, float size)
    {
        if (rect == null)
            return;

        // Where the line lies across: the fraction of the parent, then the near and the far side of the element.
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

    private static Vector2 CornerOf(int corner) => corner is >= 1 and <= 9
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

    private static Vector2 With(Vector2 vector, int axis, float value)
    {
        vector[axis] = value;
        return vector;
    }
}
