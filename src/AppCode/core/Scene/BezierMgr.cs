namespace GameEngine.Utils;

/// <summary>Moves objects along randomly bent curves, facing where they go.</summary>
[LuaVisible]
public static class BezierMgr
{
    /// <summary>An object turns once it has gone farther than this.</summary>
    private const float TurnDistance = 0.1f;

    private static List<BezierUpdateInfo> s_moves = [];

    /// <param name="time">Seconds.</param>
    /// <param name="end_transform">An object that the end follows in x and y, or none.</param>
    /// <param name="time_pow">1 moves evenly; more starts slowly.</param>
    public static void StartBezierMoveC(
        Transform bind_transform, Vector3 start_pos, Vector3 end_pos, float time, Action? end_callback,
        Transform? end_transform, float et_fix_x, float et_fix_y,
        int min_dist_percent, int max_dist_percent, int min_angle, int max_angle, float time_pow)
    {
        s_moves.Add(new BezierUpdateInfo
        {
            bind_transform = bind_transform,
            bezier = new Bezier(start_pos, end_pos, false, min_dist_percent / 100f, max_dist_percent / 100f, min_angle, max_angle),
            end_pos = end_pos,
            end_transform = end_transform,
            et_fix_x = et_fix_x,
            et_fix_y = et_fix_y,
            time = time,
            end_cfunc = end_callback,
            time_pow = time_pow,
        });
    }

    /// <summary>Ends all moves where they are; nobody is called.</summary>
    public static void RemoveAllBezier() => s_moves = [];

    /// <summary>Steps all moves; called once a frame.</summary>
    public static void Update(float elapsedTime)
    {
        // An end callback may start moves, which wait for the next step, or end them all.
        var moves = s_moves;
        var count = moves.Count;
        for (var i = 0; i < count && moves == s_moves; i++)
        {
            if (Step(moves[i], elapsedTime))
                continue;

            moves[i].isOver = true;
            End(moves[i]);
        }

        moves.RemoveAll(static move => move.isOver);
    }

    /// <summary>Whether the move goes on.</summary>
    private static bool Step(BezierUpdateInfo move, float elapsedTime)
    {
        var mover = move.bind_transform;
        if (mover == null)
            return false;

        var isFirst = move.update_time == 0;
        move.update_time += elapsedTime;
        if (move.update_time > move.time)
        {
            mover.Position = move.end_pos;
            return false;
        }

        if (move.end_transform != null)
        {
            var target = move.end_transform.Position;
            move.bezier.p3 = new Vector3(target.X + move.et_fix_x, target.Y + move.et_fix_y, move.end_pos.Z);
        }

        var progress = move.time == 0 ? 0 : MathF.Pow(move.update_time / move.time, move.time_pow);
        mover.Position = move.bezier.GetPointAtTime(progress);
        Face(move, mover, isFirst);
        return true;
    }

    private static void Face(BezierUpdateInfo move, Transform mover, bool isFirst)
    {
        var position = mover.Position;
        if (isFirst)
            move.last_update_pos = move.bezier.GetPointAtTime(0);
        else if (Vector3.Distance(move.last_update_pos, position) <= TurnDistance)
            return;

        mover.Forward = TransformUtils.rotateByDest(move.last_update_pos, Vector3.UnitZ, position);
        if (!isFirst)
            move.last_update_pos = position;
    }

    private static void End(BezierUpdateInfo move)
    {
        try
        {
            move.end_cfunc?.Invoke();
        }
        catch (Exception exception)
        {
            GameConsole.Error("abc " + exception.Message);
        }
    }

    private sealed class BezierUpdateInfo
    {
        public required Transform bind_transform;
        public required Bezier bezier;
        public Vector3 end_pos;
        public Transform? end_transform;
        public float et_fix_x;
        public float et_fix_y;
        public float time;
        public Action? end_cfunc;
        public float update_time;
        public float time_pow;
        public Vector3 last_update_pos;
        public bool isOver;
    }
}
