namespace GameEngine.Utils;

/// <summary>Moves objects along randomly bent curves, facing where they go.</summary>
[LuaVisible]
public static class BezierMgr
{
    /// <summary>An object turns once it has gone farther than this.</summary>
    private const float TurnDistance = 0.1f;

    private static readonly Dictionary<int, BezierUpdateInfo> bezierInfoDic = [];
    private static readonly List<int> remove_list = [];
    private static readonly List<int> s_walk = [];
    private static int bezier_uid = 1;

    /// <param name="time">Seconds.</param>
    /// <param name="end_transform">An object that the end follows in x and y, or none.</param>
    /// <param name="time_pow">1 moves evenly; more starts slowly.</param>
    public static void StartBezierMoveC(
        Transform bind_transform, Vector3 start_pos, Vector3 end_pos, float time, Action? end_callback,
        Transform? end_transform, float et_fix_x, float et_fix_y,
        int min_dist_percent, int max_dist_percent, int min_angle, int max_angle, float time_pow)
    {
        bezierInfoDic[bezier_uid++] = new BezierUpdateInfo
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
        };
    }

    /// <summary>Ends all moves where they are; nobody is called.</summary>
    public static void RemoveAllBezier()
    {
        remove_list.Clear();
        bezierInfoDic.Clear();
        bezier_uid = 1;
    }

    [LuaVisible(false)]
    public static void Update(float elapsedTime)
    {
        foreach (var id in remove_list)
            bezierInfoDic.Remove(id);
        remove_list.Clear();
        if (bezierInfoDic.Count == 0)
            return;

        // End callbacks may start moves or end them all.
        s_walk.Clear();
        s_walk.AddRange(bezierInfoDic.Keys);
        foreach (var id in s_walk)
        {
            if (!bezierInfoDic.TryGetValue(id, out var move))
                return;
            if (Step(move, elapsedTime))
                continue;

            remove_list.Add(id);
            End(move);
        }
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
    }
}
