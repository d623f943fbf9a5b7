namespace Platform;

/// <summary>Something that stands in the way: once it has stood still for a while, it is cut out of the ground.</summary>
public sealed class WayObstacle : Component, ILateStep
{
    /// <summary>Corners that stand for the round one of a capsule, which lies within them.</summary>
    private const int RoundCorners = 8;

    private WayHole? _hole;
    private Vector3 _restPlace;
    private Quaternion _restTurn;
    private float _restTime;

    [Saved]
    public WayObstacleShape Shape
    {
        get;
        set => SetShape(ref field, value);
    }
        = WayObstacleShape.Box;

    /// <summary>In the object's own space, as all lengths of the shape.</summary>
    [Saved]
    public Vector3 Center
    {
        get;
        set => SetShape(ref field, value);
    }

    /// <summary>Of a box.</summary>
    [Saved]
    public Vector3 Size
    {
        get;
        set => SetShape(ref field, value);
    }
        = Vector3.One;

    /// <summary>Of a capsule.</summary>
    [Saved]
    public float Radius
    {
        get;
        set => SetShape(ref field, value);
    }
        = 0.5f;

    /// <summary>Of a capsule.</summary>
    [Saved]
    public float Height
    {
        get;
        set => SetShape(ref field, value);
    }
        = 2;

    /// <summary>A shorter way in the world is no move.</summary>
    [Saved]
    public float MoveThreshold { get; set; } = 0.1f;

    /// <summary>Game seconds after a move until it counts.</summary>
    [Saved]
    public float TimeToRest { get; set; } = 0.5f;

    void ILateStep.LateStep(in FrameTime time)
    {
        if (Vector3.Distance(Transform.Position, _restPlace) > MoveThreshold || Transform.Rotation != _restTurn)
            Rest(time.Time);
        else if (_hole == null && time.Time - _restTime >= TimeToRest)
            Cut();
    }

    /// <summary>What comes with a scene has always stood there.</summary>
    protected internal override void OnEnabled()
    {
        Rest(Engine.Current.Clock.Time);
        Cut();
    }

    protected internal override void OnDisabled() => Fill();

    private void SetShape<T>(ref T field, T value)
    {
        if (TrySet(ref field, value))
            Fill();
    }

    private void Rest(float now)
    {
        Fill();
        (_restPlace, _restTurn, _restTime) = (Transform.Position, Transform.Rotation, now);
    }

    private void Cut() => Engine.Current.Ways.Add(_hole = MakeHole());

    private void Fill()
    {
        if (_hole != null)
            Engine.Current.Ways.Remove(_hole);
        _hole = null;
    }

    private WayHole MakeHole()
    {
        var isRound = Shape == WayObstacleShape.Capsule;
        var half = isRound ? new Vector3(Radius, Height / 2, Radius) : Vector3.Abs(Size) / 2;
        var corners = new Vector3[isRound ? RoundCorners : 4];
        for (var i = 0; i < corners.Length; i++)
        {
            // A regular outline that touches the shape with its sides.
            var (sin, cos) = MathF.SinCos((i + 0.5f) * -2 * MathF.PI / corners.Length);
            var stretch = 1 / MathF.Cos(MathF.PI / corners.Length);
            corners[i] = Transform.TransformPoint(Center + half * stretch * new Vector3(cos, 0, sin));
        }

        // A mirrored object turns the order round.
        if (WayMath.Turn(corners[0], corners[1], corners[2]) > 0)
            Array.Reverse(corners);
        var box = new Bounds(Center, half).Transform(Transform.LocalToWorld);
        return new WayHole(corners, box);
    }
}
