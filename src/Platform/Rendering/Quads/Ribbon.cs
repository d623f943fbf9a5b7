namespace Platform;

/// <summary>Writes a strip along points that faces the camera; at corners it halves the angle.</summary>
/// <param name="count">The points that will be added, two at least.</param>
internal ref struct Ribbon(QuadMesh quads, Camera camera, int count)
{
    /// <summary>Sharp corners stick out by at most this many half widths.</summary>
    private const float LongestCorner = 2;

    private readonly QuadCorners _corners = quads.AddStrip(count);
    private readonly Vector3 _eye = camera.Transform.Position;
    private readonly Vector3 _forward = camera.Transform.Forward;
    private readonly bool _isFlat = camera.IsOrthographic;
    private int _added;
    private Vector3 _current;
    private Vector3 _before;
    private float _width;

    /// <param name="along">The texture's coordinate along the ribbon.</param>
    public void Add(Vector3 point, float width, Vector4 color, float along)
    {
        // A pair's direction is known when the next point is.
        if (_added > 0)
            PlacePair((point - _current).ToDirection());

        (_current, _width) = (point, width);
        var left = _added++ * 2;
        (_corners.Uvs[left], _corners.Uvs[left + 1]) = (new Vector2(along, 1), new Vector2(along, 0));
        (_corners.Colors[left], _corners.Colors[left + 1]) = (color, color);
        if (_added == count)
            PlacePair(Vector3.Zero);
    }

    private void PlacePair(Vector3 after)
    {
        var toEye = _isFlat ? -_forward : (_eye - _current).ToDirection();
        var side = Side(_before, after, toEye) * (_width / 2);
        var left = (_added - 1) * 2;
        (_corners.Positions[left], _corners.Positions[left + 1]) = (_current + side, _current - side);
        _before = after;
    }

    /// <summary>The way from the middle to the left edge, in half widths.</summary>
    private static Vector3 Side(Vector3 before, Vector3 after, Vector3 toEye)
    {
        var first = Vector3.Cross(before, toEye).ToDirection();
        var second = Vector3.Cross(after, toEye).ToDirection();
        if (first == Vector3.Zero)
            return second;
        if (second == Vector3.Zero)
            return first;

        var middle = (first + second).ToDirection();
        return middle == Vector3.Zero ? first : middle * Math.Min(1 / Math.Max(Vector3.Dot(middle, first), 0.01f), LongestCorner);
    }
}
