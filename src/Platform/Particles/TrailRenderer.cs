namespace Platform;

/// <summary>Draws the way that its object has gone in the last moments. While disabled it remembers nothing.</summary>
public sealed class TrailRenderer : QuadRenderer, IEffectStep
{
    private readonly LifeLook _look = new();
    private TrailPoint[] _points = new TrailPoint[16];

    /// <summary>The oldest point that is still seen.</summary>
    private int _first;
    private int _end;
    private float _now;

    /// <summary>Seconds until a point of the way is gone.</summary>
    [Saved]
    public float Time { get; set; } = 5;

    /// <summary>The greatest width.</summary>
    [Saved]
    public float Width { get; set; } = 1;

    /// <summary>The way is remembered in steps of this length.</summary>
    [Saved]
    public float StepLength { get; set; } = 0.1f;

    /// <summary>The part of the width from the object, at 0, to the end, at 1; none keeps it.</summary>
    [Saved]
    public Curve? WidthAlong
    {
        get;
        set => SetAlong(ref field, value);
    }

    /// <summary>Colours from the object to the end, evenly spread; none is white.</summary>
    [Saved]
    public Color[] ColorAlong
    {
        get;
        set => SetAlong(ref field, value);
    }
        = [];

    public override Bounds WorldBounds
    {
        get
        {
            var (min, max) = (Transform.Position, Transform.Position);
            foreach (ref readonly var point in Points)
                (min, max) = (Vector3.Min(min, point.Position), Vector3.Max(max, point.Position));
            var bounds = Bounds.Between(min, max);
            return bounds with { Extents = bounds.Extents + new Vector3(Width) };
        }
    }

    private ReadOnlySpan<TrailPoint> Points => _points.AsSpan(_first, _end - _first);

    /// <summary>Forgets the way.</summary>
    public void Clear() => _first = _end = 0;

    void IEffectStep.EffectStep(in FrameTime time)
    {
        _now = time.Time;
        while (_first < _end && _now - _points[_first].Time > Time)
            _first++;

        var place = Transform.Position;
        if (_first == _end || Vector3.Distance(_points[_end - 1].Position, place) >= StepLength)
            Add(new TrailPoint(place, _now));
    }

    protected internal override void OnDisabled()
    {
        Clear();
        base.OnDisabled();
    }

    internal override void Write(QuadMesh quads, Camera camera)
    {
        var points = Points;
        if (points.Length == 0 || points[^1].Position.IsAt(Transform.Position) && points.Length == 1)
            return;

        // The object itself is the newest point.
        var ribbon = new Ribbon(quads, camera, points.Length + 1);
        AddTo(ref ribbon, Transform.Position, 0);
        for (var i = points.Length - 1; i >= 0; i--)
            AddTo(ref ribbon, points[i].Position, Math.Clamp((_now - points[i].Time) / Math.Max(Time, 1e-6f), 0, 1));
    }

    private void AddTo(ref Ribbon ribbon, Vector3 point, float part) =>
        ribbon.Add(point, Width * _look.SizeAt(part), _look.ColorAt(part), part);

    private void Add(TrailPoint point)
    {
        if (_end == _points.Length)
        {
            var points = Points;
            var target = points.Length > _points.Length / 2 ? new TrailPoint[_points.Length * 2] : _points;
            points.CopyTo(target);
            (_points, _first, _end) = (target, 0, points.Length);
        }

        _points[_end++] = point;
    }

    private void SetAlong<T>(ref T field, T value)
    {
        field = value;
        _look.Set(WidthAlong, ColorAlong);
    }

    /// <param name="Time">When the object was there, in game time.</param>
    private readonly record struct TrailPoint(Vector3 Position, float Time);
}
