namespace Platform;

/// <summary>Draws a ribbon along points. It always faces the camera.</summary>
public sealed class LineRenderer : QuadRenderer
{
    /// <summary>Larger counts throw, since no frame could draw so many points.</summary>
    private const int MaxPoints = 1_000_000;

    [Saved]
    private Vector3[] _points = [];
    [Saved]
    private int _count;

    [Saved]
    public float StartWidth { get; set; } = 1;

    [Saved]
    public float EndWidth { get; set; } = 1;

    [Saved]
    public Color StartColor { get; set; } = Color.White;

    [Saved]
    public Color EndColor { get; set; } = Color.White;

    /// <summary>Whether the points are in world space instead of the object's local space.</summary>
    [Saved]
    public bool UsesWorldSpace { get; set; } = true;

    [Saved]
    public LineTextureMode TextureMode { get; set; }

    public ReadOnlySpan<Vector3> Points => _points.AsSpan(0, _count);

    /// <summary>Added points are at the origin until they are set.</summary>
    public int PointCount
    {
        get => _count;
        set
        {
            ArgumentOutOfRangeException.ThrowIfNegative(value);
            ArgumentOutOfRangeException.ThrowIfGreaterThan(value, MaxPoints);
            if (value > _points.Length)
                Array.Resize(ref _points, Math.Max(value, _points.Length * 2));
            if (value > _count)
                _points.AsSpan(_count, value - _count).Clear();
            _count = value;
        }
    }

    public override Bounds WorldBounds
    {
        get
        {
            if (_count == 0)
                return new Bounds(Transform.Position, Vector3.Zero);

            var (min, max) = (_points[0], _points[0]);
            foreach (var point in Points)
                (min, max) = (Vector3.Min(min, point), Vector3.Max(max, point));

            var bounds = Bounds.FromMinMax(min, max);
            if (!UsesWorldSpace)
                bounds = bounds.Transform(Transform.LocalToWorld);
            return bounds with { Extents = bounds.Extents + new Vector3(Math.Max(StartWidth, EndWidth)) };
        }
    }

    public void SetPoint(int index, Vector3 point)
    {
        ArgumentOutOfRangeException.ThrowIfGreaterThanOrEqual((uint)index, (uint)_count, nameof(index));
        _points[index] = point;
    }

    public void SetPoints(ReadOnlySpan<Vector3> points)
    {
        PointCount = points.Length;
        points.CopyTo(_points);
    }

    internal override void Write(QuadMesh quads, Camera camera)
    {
        if (_count < 2)
            return;

        // Lengths are measured in world space, like the width. Otherwise, the scale of the object would stretch the texture.
        var ribbon = new Ribbon(quads, camera, _count);
        var toWorld = UsesWorldSpace ? Matrix4x4.Identity : Transform.LocalToWorld;
        var totalLength = Math.Max(MeasureLength(toWorld), 1e-6f);
        var (length, tiles, lastWidth) = (0f, 0f, StartWidth);
        var lastPoint = Vector3.Transform(_points[0], toWorld);
        for (var i = 0; i < _count; i++)
        {
            var point = Vector3.Transform(_points[i], toWorld);
            var step = Vector3.Distance(lastPoint, point);
            length += step;
            var fraction = length / totalLength;
            var width = float.Lerp(StartWidth, EndWidth, fraction);
            tiles += step / Math.Max((lastWidth + width) / 2, 1e-6f);
            (lastPoint, lastWidth) = (point, width);
            var along = TextureMode switch
            {
                LineTextureMode.Tile => tiles,
                LineTextureMode.RepeatPerSegment => i,
                _ => fraction,
            };
            ribbon.Add(point, width, Color.Lerp(StartColor, EndColor, fraction).ToVector4(), along);
        }
    }

    private float MeasureLength(in Matrix4x4 toWorld)
    {
        var length = 0f;
        for (var i = 1; i < _count; i++)
            length += Vector3.TransformNormal(_points[i] - _points[i - 1], toWorld).Length();
        return length;
    }
}
