namespace Platform;

/// <summary>Draws a trail behind its object. Disabling the component clears the trail.</summary>
public sealed class TrailRenderer : QuadRenderer, IEffectStep
{
    private readonly LifetimeCurves _curves = new();
    private TrailPoint[] _points = new TrailPoint[16];

    /// <summary>Index of the oldest visible point.</summary>
    private int _first;

    /// <summary>Index after the newest point.</summary>
    private int _end;
    private float _now;

    /// <summary>Lifetime of each point of the trail, in seconds.</summary>
    [Saved]
    public float Lifetime { get; set; } = 5;

    /// <summary>Maximum width.</summary>
    [Saved]
    public float Width { get; set; } = 1;

    /// <summary>Minimum distance between neighboring points of the trail.</summary>
    [Saved]
    public float MinPointDistance { get; set; } = 0.1f;

    /// <summary>Fraction of <see cref="Width"/>, from the object at time 0 to the trail's end at time 1. Null keeps the full width.</summary>
    [Saved]
    public Curve? WidthCurve
    {
        get;
        set => SetCurveProperty(ref field, value);
    }

    /// <summary>Evenly spaced colors from the object to the trail's end. Empty is white.</summary>
    [Saved]
    public Color[] Colors
    {
        get;
        set => SetCurveProperty(ref field, value);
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

    public void Clear() => _first = _end = 0;

    void IEffectStep.EffectStep(in FrameTime time)
    {
        _now = time.Time;
        while (_first < _end && _now - _points[_first].Time > Lifetime)
            _first++;

        var position = Transform.Position;
        if (_first == _end || Vector3.Distance(_points[_end - 1].Position, position) >= MinPointDistance)
            Add(new TrailPoint(position, _now));
    }

    protected internal override void OnDisabled()
    {
        Clear();
        base.OnDisabled();
    }

    internal override void Write(QuadMesh quads, Camera camera)
    {
        var points = Points;
        if (points.Length == 0 || points[^1].Position.IsCloseTo(Transform.Position) && points.Length == 1)
            return;

        // The object's current position is the newest point.
        var ribbon = new Ribbon(quads, camera, points.Length + 1);
        AddRibbonPoint(ref ribbon, Transform.Position, 0);
        for (var i = points.Length - 1; i >= 0; i--)
            AddRibbonPoint(ref ribbon, points[i].Position, Math.Clamp((_now - points[i].Time) / Math.Max(Lifetime, 1e-6f), 0, 1));
    }

    private void AddRibbonPoint(ref Ribbon ribbon, Vector3 point, float fraction) =>
        ribbon.Add(point, Width * _curves.EvaluateSize(fraction), _curves.EvaluateColor(fraction), fraction);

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

    private void SetCurveProperty<T>(ref T field, T value)
    {
        field = value;
        _curves.Set(WidthCurve, Colors);
    }

    /// <param name="Time">Game time at which the object was at this position.</param>
    private readonly record struct TrailPoint(Vector3 Position, float Time);
}
