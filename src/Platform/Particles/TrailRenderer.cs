namespace Platform;

/// <summary>Draws a trail behind its object. Disabling the component clears the trail.</summary>
public sealed class TrailRenderer : QuadRenderer, IEffectStep
{
    private readonly LifetimeCurves _curves = new();
    private TrailPoint[] _points = new TrailPoint[16];

    /// <summary>Index of the oldest visible point.</summary>
    private int _startIndex;

    /// <summary>Index after the newest point.</summary>
    private int _endIndex;
    private float _currentTime;

    /// <summary>Lifetime of each point of the trail, in seconds.</summary>
    [Saved]
    public float Lifetime { get; set; } = 5;

    /// <summary>Maximum width.</summary>
    [Saved]
    public float Width { get; set; } = 1;

    /// <summary>Minimum distance between neighboring points of the trail.</summary>
    [Saved]
    public float MinPointDistance { get; set; } = 0.1f;

    /// <summary>Fraction of <see cref="Width"/> from the object (time 0) to the trail's end (time 1). Null keeps the full width.</summary>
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
            foreach (ref readonly var point in VisiblePoints)
                (min, max) = (Vector3.Min(min, point.Position), Vector3.Max(max, point.Position));
            var bounds = Bounds.FromMinMax(min, max);
            return bounds with { Extents = bounds.Extents + new Vector3(Width) };
        }
    }

    private ReadOnlySpan<TrailPoint> VisiblePoints => _points.AsSpan(_startIndex, _endIndex - _startIndex);

    public void Clear() => _startIndex = _endIndex = 0;

    void IEffectStep.EffectStep(in FrameTime time)
    {
        _currentTime = time.Time;
        while (_startIndex < _endIndex && _currentTime - _points[_startIndex].Time > Lifetime)
            _startIndex++;

        var position = Transform.Position;
        if (_startIndex == _endIndex || Vector3.Distance(_points[_endIndex - 1].Position, position) >= MinPointDistance)
            Add(new TrailPoint(position, _currentTime));
    }

    protected internal override void OnDisabled()
    {
        Clear();
        base.OnDisabled();
    }

    internal override void Write(QuadMesh quads, Camera camera)
    {
        var points = VisiblePoints;
        if (points.Length == 0 || points[^1].Position.IsCloseTo(Transform.Position) && points.Length == 1)
            return;

        // The object's current position is the newest point.
        var ribbon = new Ribbon(quads, camera, points.Length + 1);
        AddRibbonPoint(ref ribbon, Transform.Position, 0);
        for (var i = points.Length - 1; i >= 0; i--)
            AddRibbonPoint(ref ribbon, points[i].Position, Math.Clamp((_currentTime - points[i].Time) / Math.Max(Lifetime, 1e-6f), 0, 1));
    }

    private void AddRibbonPoint(ref Ribbon ribbon, Vector3 point, float fraction) =>
        ribbon.Add(point, Width * _curves.EvaluateSize(fraction), _curves.EvaluateColor(fraction), fraction);

    private void Add(TrailPoint point)
    {
        if (_endIndex == _points.Length)
        {
            var points = VisiblePoints;
            var target = points.Length > _points.Length / 2 ? new TrailPoint[_points.Length * 2] : _points;
            points.CopyTo(target);
            (_points, _startIndex, _endIndex) = (target, 0, points.Length);
        }

        _points[_endIndex++] = point;
    }

    private void SetCurveProperty<T>(ref T field, T value)
    {
        field = value;
        _curves.SetCurves(WidthCurve, Colors);
    }

    /// <param name="Time">Game time at which the object was at this position.</param>
    private readonly record struct TrailPoint(Vector3 Position, float Time);
}
