namespace GameEngine.Utils;

/// <summary>Moves objects along randomly bent curves. They face the direction in which they move.</summary>
[LuaVisible]
public static class BezierMgr
{
    /// <summary>Distance that an object must move before its rotation is updated.</summary>
    private const float MinTurnDistance = 0.1f;

    private static List<BezierUpdateInfo> s_moves = [];

    /// <param name="time">Duration in seconds.</param>
    /// <param name="end_transform">If not null, the curve's end follows this object's x and y, plus et_fix_x and et_fix_y.</param>
    /// <param name="time_pow">Exponent of the progress. 1 moves at constant speed, higher values start slowly.</param>
    public static void StartBezierMoveC(
        Transform bind_transform, Vector3 start_pos, Vector3 end_pos, float time, Action? end_callback,
        Transform? end_transform, float et_fix_x, float et_fix_y,
        int min_dist_percent, int max_dist_percent, int min_angle, int max_angle, float time_pow)
    {
        s_moves.Add(new BezierUpdateInfo
        {
            Mover = bind_transform,
            Curve = new Bezier(start_pos, end_pos, false, min_dist_percent / 100f, max_dist_percent / 100f, min_angle, max_angle),
            EndPosition = end_pos,
            Target = end_transform,
            TargetOffsetX = et_fix_x,
            TargetOffsetY = et_fix_y,
            Duration = time,
            OnArrived = end_callback,
            Power = time_pow,
        });
    }

    /// <summary>Stops all movements without calling their callbacks.</summary>
    public static void RemoveAllBezier() => s_moves = [];

    /// <summary>Updates all movements. Called every frame.</summary>
    public static void Update(float elapsedTime)
    {
        // A callback may start a movement, which waits for the next frame, or remove all of them.
        var moves = s_moves;
        var count = moves.Count;
        for (var i = 0; i < count && moves == s_moves; i++)
        {
            if (UpdateMove(moves[i], elapsedTime))
                continue;

            moves[i].IsOver = true;
            InvokeArrived(moves[i]);
        }

        moves.RemoveAll(static move => move.IsOver);
    }

    /// <summary>Returns whether the movement continues.</summary>
    private static bool UpdateMove(BezierUpdateInfo move, float elapsedTime)
    {
        var mover = move.Mover;
        if (mover == null)
            return false;

        var isFirst = move.Elapsed == 0;
        move.Elapsed += elapsedTime;
        if (move.Elapsed > move.Duration)
        {
            mover.Position = move.EndPosition;
            return false;
        }

        if (move.Target != null)
        {
            var target = move.Target.Position;
            move.Curve.p3 = new Vector3(target.X + move.TargetOffsetX, target.Y + move.TargetOffsetY, move.EndPosition.Z);
        }

        var progress = move.Duration == 0 ? 0 : MathF.Pow(move.Elapsed / move.Duration, move.Power);
        mover.Position = move.Curve.GetPointAtTime(progress);
        FaceMovementDirection(move, mover, isFirst);
        return true;
    }

    private static void FaceMovementDirection(BezierUpdateInfo move, Transform mover, bool isFirstUpdate)
    {
        var position = mover.Position;
        if (isFirstUpdate)
            move.LastTurnPosition = move.Curve.GetPointAtTime(0);
        else if (Vector3.Distance(move.LastTurnPosition, position) <= MinTurnDistance)
            return;

        mover.Forward = TransformUtils.rotateByDest(move.LastTurnPosition, Vector3.UnitZ, position);
        if (!isFirstUpdate)
            move.LastTurnPosition = position;
    }

    private static void InvokeArrived(BezierUpdateInfo move)
    {
        try
        {
            move.OnArrived?.Invoke();
        }
        catch (Exception exception)
        {
            GameConsole.Error("abc " + exception.Message);
        }
    }

    private sealed class BezierUpdateInfo
    {
        public required Transform Mover;
        public required Bezier Curve;
        public Vector3 EndPosition;
        public Transform? Target;
        public float TargetOffsetX;
        public float TargetOffsetY;
        public float Duration;
        public Action? OnArrived;
        public float Elapsed;
        public float Power;
        public Vector3 LastTurnPosition;
        public bool IsOver;
    }
}
