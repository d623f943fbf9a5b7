namespace Platform;

/// <summary>An obstacle for pathfinding. Once it has stood still for a while, it is cut out of the navigation meshes.</summary>
public sealed class NavObstacle : Component, ILateStep
{
    /// <summary>Number of sides of the polygon that encloses a capsule.</summary>
    private const int CapsuleSideCount = 8;

    /// <summary>Obstacles that float less than this above the navigation mesh still block it, since the mesh is only approximate.</summary>
    private const float MaxGroundDistance = 0.1f;

    /// <summary>
    /// Parts that are farther above or below the object don't widen the hole. Scripts use blocks of height 100, which would otherwise block
    /// too much if they are slightly tilted.
    /// </summary>
    private const float MaxVerticalDistance = 5;

    private NavHole? _hole;
    private Vector3 _restPosition;
    private Matrix4x4 _restRotationAndScale;
    private float _restStartTime;

    [Saved]
    public NavObstacleShape Shape
    {
        get;
        set => SetShapeField(ref field, value);
    }
        = NavObstacleShape.Box;

    /// <summary>In local space, like all lengths of the shape.</summary>
    [Saved]
    public Vector3 Center
    {
        get;
        set => SetShapeField(ref field, value);
    }

    /// <summary>Only for boxes.</summary>
    [Saved]
    public Vector3 Size
    {
        get;
        set => SetShapeField(ref field, value);
    }
        = Vector3.One;

    /// <summary>Only for capsules.</summary>
    [Saved]
    public float Radius
    {
        get;
        set => SetShapeField(ref field, value);
    }
        = 0.5f;

    /// <summary>Only for capsules.</summary>
    [Saved]
    public float Height
    {
        get;
        set => SetShapeField(ref field, value);
    }
        = 2;

    /// <summary>Minimum distance in the world that counts as a movement.</summary>
    [Saved]
    public float MoveThreshold { get; set; } = 0.1f;

    /// <summary>Game seconds after a movement until the obstacle has an effect again.</summary>
    [Saved]
    public float TimeToRest { get; set; } = 0.5f;

    private Matrix4x4 RotationAndScale => Transform.LocalToWorld with { Translation = Vector3.Zero };

    void ILateStep.LateStep(in FrameTime time)
    {
        if (Vector3.Distance(Transform.Position, _restPosition) > MoveThreshold || RotationAndScale != _restRotationAndScale)
            BeginRest(time.Time);
        else if (_hole == null && time.Time - _restStartTime >= TimeToRest)
            AddHole();
    }

    /// <summary>The obstacle has an immediate effect, since objects of a new scene are at rest.</summary>
    protected internal override void OnEnabled()
    {
        BeginRest(Engine.Current.Clock.Time);
        AddHole();
    }

    protected internal override void OnDisabled() => RemoveHole();

    private void SetShapeField<T>(ref T field, T value)
    {
        if (TrySetField(ref field, value))
            RemoveHole();
    }

    private void BeginRest(float currentTime)
    {
        RemoveHole();
        (_restPosition, _restRotationAndScale, _restStartTime) = (Transform.Position, RotationAndScale, currentTime);
    }

    private void AddHole() => Engine.Current.NavMeshes.Add(_hole = CreateHole());

    private void RemoveHole()
    {
        if (_hole != null)
            Engine.Current.NavMeshes.Remove(_hole);
        _hole = null;
    }

    /// <summary>Returns the projection of the shape onto the ground.</summary>
    private NavHole CreateHole()
    {
        var isRound = Shape == NavObstacleShape.Capsule;
        var half = isRound ? new Vector3(Radius, Height / 2, Radius) : Vector3.Abs(Size) / 2;

        // The bottom and the top are regular polygons whose sides touch the shape.
        var sides = isRound ? CapsuleSideCount : 4;
        var circumradius = 1 / MathF.Cos(MathF.PI / sides);
        var vertices = new Vector3[sides * 2];
        for (var i = 0; i < sides; i++)
        {
            var (sin, cos) = MathF.SinCos((i + 0.5f) * 2 * MathF.PI / sides);
            var (x, z) = (half.X * circumradius * cos, half.Z * circumradius * sin);
            var bottom = Transform.TransformPoint(Center + new Vector3(x, -half.Y, z));
            var top = Transform.TransformPoint(Center + new Vector3(x, half.Y, z));
            (vertices[i], vertices[sides + i]) = (LimitHeight(bottom, top), LimitHeight(top, bottom));
        }

        var box = new Bounds(Center, half).Transform(Transform.LocalToWorld);
        return new NavHole(NavMath.GetConvexHull(vertices), new Bounds(box.Center, box.Extents + new Vector3(MaxGroundDistance)));

        // Moves one end of an edge toward the other one.
        Vector3 LimitHeight(Vector3 end, Vector3 otherEnd)
        {
            var excess = MathF.Abs(end.Y - Transform.Position.Y) - MaxVerticalDistance;
            return excess <= 0 ? end : Vector3.Lerp(end, otherEnd, Math.Min(excess / MathF.Abs(end.Y - otherEnd.Y), 1));
        }
    }
}

public enum NavObstacleShape
{
    Capsule,
    Box,
}
