namespace Platform;

/// <summary>The edges of a scroll view and of its content, in the view's local space.</summary>
public readonly record struct ScrollBounds(Bounds2D View, Bounds2D Content)
{
    /// <summary>Smaller distances aren't visible, and may be rounding errors.</summary>
    internal const float Tolerance = 0.01f;

    /// <summary>Past its end, content at first follows this fraction of a drag, and then less and less.</summary>
    private const float OverscrollFactor = 0.55f;

    /// <summary>Measures a view and its content. Content that is smaller than the view counts as if it filled the view.</summary>
    public static ScrollBounds Measure(UIRect viewport, UIRect content)
    {
        var view = Bounds2D.FromRect(viewport.Rect);
        var (min, max) = Bounds2D.FromUIRect(content, viewport);
        var missing = Vector2.Max(view.Size - (max - min), Vector2.Zero);
        return new ScrollBounds(view, new Bounds2D(min - missing * content.Pivot, max + missing * (Vector2.One - content.Pivot)));
    }

    public bool IsCloseTo(in ScrollBounds other) => View.IsCloseTo(other.View) && Content.IsCloseTo(other.Content);

    /// <param name="axis">0 for horizontal, 1 for vertical.</param>
    public bool IsContentLonger(int axis) => Content.Size[axis] > View.Size[axis] + Tolerance;

    /// <summary>Returns 0 if the view displays the left or lower end of the content, and 1 for the opposite end.</summary>
    public float GetNormalizedPosition(int axis)
    {
        var hiddenBefore = View.Min[axis] - Content.Min[axis];
        var hiddenAfter = Content.Max[axis] - View.Max[axis];

        // Scripts compare the position with 0 and 1, so it must be exact at the ends.
        if (MathF.Abs(hiddenBefore) <= Tolerance)
            return 0;
        if (MathF.Abs(hiddenAfter) <= Tolerance)
            return 1;
        return IsContentLonger(axis) ? hiddenBefore / (hiddenBefore + hiddenAfter) : hiddenBefore > 0 ? 1 : 0;
    }

    /// <summary>Returns how far the content must move to a normalized position, or 0 if it is already there.</summary>
    public float GetMoveTo(float normalizedPosition, int axis)
    {
        var move = View.Min[axis] - normalizedPosition * (Content.Size[axis] - View.Size[axis]) - Content.Min[axis];

        // Scripts may divide by a count of 0. Content at an infinite position could never be scrolled back.
        return float.IsFinite(move) && MathF.Abs(move) > Tolerance ? move : 0;
    }

    /// <summary>Returns how far the content must move back to cover the view again after a move.</summary>
    public Vector2 GetCorrection(Vector2 move, bool horizontal, bool vertical)
    {
        var allowed = Vector2.Clamp(move, View.Max - Content.Max, View.Min - Content.Min);
        return new Vector2(horizontal ? Correct(move.X, allowed.X) : 0, vertical ? Correct(move.Y, allowed.Y) : 0);

        // Content at its end stays exactly where it is.
        static float Correct(float move, float allowed) => allowed != move && MathF.Abs(allowed) <= Tolerance ? -move : allowed - move;
    }

    /// <summary>Returns how far content follows a drag past its end. The farther it is dragged, the less it follows.</summary>
    public Vector2 GetOverscroll(Vector2 pull) => new(GetOverscroll(pull.X, View.Size.X), GetOverscroll(pull.Y, View.Size.Y));

    /// <summary>Updates a scrollbar to show the content's position.</summary>
    /// <param name="overscroll">Distance by which the content is past its end. It shortens the scrollbar's handle.</param>
    public void UpdateScrollbar(Scrollbar scrollbar, int axis, float overscroll)
    {
        var length = Content.Size[axis];
        scrollbar.Follow(GetNormalizedPosition(axis), length <= 0 ? 1 : (View.Size[axis] - MathF.Abs(overscroll)) / length);
    }

    private static float GetOverscroll(float pull, float viewSize) =>
        viewSize <= 0 ? 0 : (1 - 1 / (MathF.Abs(pull) * OverscrollFactor / viewSize + 1)) * viewSize * MathF.Sign(pull);
}
