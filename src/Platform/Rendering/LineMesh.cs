namespace Platform;

/// <summary>A line's triangles as one camera needs them; its arrays are kept from frame to frame.</summary>
internal sealed class LineMesh
{
    /// <summary>Sharp corners stick out by at most this many half widths.</summary>
    private const float LongestCorner = 2;

    private Vector3[] _vertices = [];
    private Vector4[] _colors = [];
    private Vector2[] _uvs = [];

    public Mesh Mesh { get; } = new() { Name = "line" };

    public int IndexCount { get; private set; }

    public void Fill(LineRenderer line, Camera camera)
    {
        var points = line.Points;
        Reserve(points.Length);
        IndexCount = (points.Length - 1) * 6;

        var place = line.UsesWorldSpace ? Matrix4x4.Identity : line.Transform.LocalToWorld;
        var eye = camera.Transform.Position;
        var forward = camera.Transform.Forward;
        var length = 0f;
        var total = Math.Max(Length(points), 1e-6f);
        var current = Vector3.Transform(points[0], place);
        var before = Vector3.Zero;
        for (var i = 0; i < points.Length; i++)
        {
            var next = i + 1 < points.Length ? Vector3.Transform(points[i + 1], place) : current;
            var after = (next - current).ToDirection();
            var toEye = camera.IsOrthographic ? -forward : (eye - current).ToDirection();
            var part = length / total;
            var width = float.Lerp(line.StartWidth, line.EndWidth, part);
            var along = line.TextureMode switch
            {
                LineTexture.Tile => length / Math.Max(width, 1e-6f),
                LineTexture.RepeatPerSegment => i,
                _ => part,
            };
            SetPair(i, current, Side(before, after, toEye) * (width / 2), along,
                Color.Lerp(line.StartColor, line.EndColor, part).ToVector4());

            length += i + 1 < points.Length ? Vector3.Distance(points[i], points[i + 1]) : 0;
            (before, current) = (after, next);
        }

        Mesh.SetVertices(_vertices);
    }

    /// <summary>The way from the middle to the left edge, in half widths; at corners it halves the angle.</summary>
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

    private static float Length(ReadOnlySpan<Vector3> points)
    {
        var length = 0f;
        for (var i = 1; i < points.Length; i++)
            length += Vector3.Distance(points[i - 1], points[i]);
        return length;
    }

    private void SetPair(int index, Vector3 middle, Vector3 side, float along, Vector4 color)
    {
        var left = index * 2;
        (_vertices[left], _vertices[left + 1]) = (middle + side, middle - side);
        (_uvs[left], _uvs[left + 1]) = (new Vector2(along, 1), new Vector2(along, 0));
        (_colors[left], _colors[left + 1]) = (color, color);
    }

    private void Reserve(int points)
    {
        if (_vertices.Length >= points * 2)
            return;

        var capacity = Math.Max(points, _vertices.Length);
        _vertices = new Vector3[capacity * 2];
        _uvs = new Vector2[capacity * 2];
        _colors = new Vector4[capacity * 2];
        var triangles = new int[(capacity - 1) * 6];
        for (var i = 0; i < capacity - 1; i++)
        {
            ReadOnlySpan<int> corners = [i * 2, i * 2 + 2, i * 2 + 1, i * 2 + 1, i * 2 + 2, i * 2 + 3];
            corners.CopyTo(triangles.AsSpan(i * 6));
        }

        Mesh.SetVertices(_vertices);
        Mesh.SetUvs(0, _uvs);
        Mesh.SetColors(_colors);
        Mesh.SetTriangles(triangles);
    }
}
