namespace Platform;

/// <summary>Writes a strip that follows points and faces the camera. Its bends are mitered.</summary>
/// <param name="pointCount">Number of points that will be added, at least two.</param>
internal ref struct Ribbon(QuadMesh quads, Camera camera, int pointCount)
{
    /// <summary>The miter limit: how far sharp bends may stick out, in half widths.</summary>
    private const float MiterLimit = 2;

    private readonly QuadVertices _vertices = quads.AddStrip(pointCount);
    private readonly Vector3 _eye = camera.Transform.Position;
    private readonly Vector3 _forward = camera.Transform.Forward;
    private readonly bool _isOrthographic = camera.IsOrthographic;
    private int _addedPointCount;
    private Vector3 _currentPoint;
    private Vector3 _previousDirection;
    private float _currentWidth;

    /// <param name="u">Texture coordinate along the ribbon.</param>
    public void Add(Vector3 point, float width, Vector4 color, float u)
    {
        // A point's vertices depend on the next point, so they are written one call later.
        if (_addedPointCount > 0)
            WriteVertexPair((point - _currentPoint).ToDirection());

        (_currentPoint, _currentWidth) = (point, width);
        var left = _addedPointCount++ * 2;
        (_vertices.Uvs[left], _vertices.Uvs[left + 1]) = (new Vector2(u, 1), new Vector2(u, 0));
        (_vertices.Colors[left], _vertices.Colors[left + 1]) = (color, color);
        if (_addedPointCount == pointCount)
            WriteVertexPair(Vector3.Zero);
    }

    private void WriteVertexPair(Vector3 nextDirection)
    {
        var toEye = _isOrthographic ? -_forward : (_eye - _currentPoint).ToDirection();
        var side = GetEdgeOffset(_previousDirection, nextDirection, toEye) * (_currentWidth / 2);
        var left = (_addedPointCount - 1) * 2;
        (_vertices.Positions[left], _vertices.Positions[left + 1]) = (_currentPoint + side, _currentPoint - side);
        _previousDirection = nextDirection;
    }

    /// <summary>Returns the offset from the center to the left edge, in half widths.</summary>
    private static Vector3 GetEdgeOffset(Vector3 previousDirection, Vector3 nextDirection, Vector3 toEye)
    {
        var first = Vector3.Cross(previousDirection, toEye).ToDirection();
        var second = Vector3.Cross(nextDirection, toEye).ToDirection();
        if (first == Vector3.Zero)
            return second;
        if (second == Vector3.Zero)
            return first;

        var miter = (first + second).ToDirection();
        return miter == Vector3.Zero ? first : miter * Math.Min(1 / Math.Max(Vector3.Dot(miter, first), 0.01f), MiterLimit);
    }
}
