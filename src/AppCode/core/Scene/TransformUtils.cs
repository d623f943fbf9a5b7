namespace GameEngine.Utils;

/// <summary>Timed moves and turns with an end callback for scripts, and turns of direction vectors.</summary>
[LuaVisible]
public static class TransformUtils
{
    /// <summary>Called with an empty list when a move is over.</summary>
    [LuaVisible]
    public delegate void EndLuaFunction(params object?[] args);

    /// <summary>Moves the local position; the z axis shares the easing of y.</summary>
    public static void TransformTweenLocalMove(
        Transform? transform, float move_time, Vector3 end_pos, int x_ease, int y_ease, EndLuaFunction? onEndLuaFunc) =>
        MoveInPlane(transform, move_time, end_pos, x_ease, y_ease, onEndLuaFunc, isLocal: true);

    public static void TransformTweenMove(
        Transform? transform, float move_time, Vector3 end_pos, int x_ease, int y_ease, EndLuaFunction? onEndLuaFunc) =>
        MoveInPlane(transform, move_time, end_pos, x_ease, y_ease, onEndLuaFunc, isLocal: false);

    public static void TransformTweenMove3D(
        Transform? transform, float move_time, float end_x, float end_y, float end_z,
        int x_ease, int y_ease, int z_ease, EndLuaFunction? onEndLuaFunc)
    {
        if (transform == null)
            return;

        var move = Move(transform, move_time, new Vector3(end_x, end_y, end_z), x_ease, y_ease, z_ease, isLocal: false);
        move.Completed = () => onEndLuaFunc?.Invoke();
    }

    /// <summary>Turns to the angles by the shortest way; running moves go on.</summary>
    public static void TransformTweenRotate3D(
        Transform? transform, float move_time, float end_x, float end_y, float end_z, int ease, EndLuaFunction? onEndLuaFunc)
    {
        if (transform == null)
            return;

        var turn = Engine.Current.Tweens.Turn(transform, new Vector3(end_x, end_y, end_z), move_time, ease);
        turn.Completed = () => onEndLuaFunc?.Invoke();
    }

    /// <summary>Turns a vector that was made for looking along +z into a view along dir.</summary>
    public static Vector3 rotateByDir(Vector3 source, Vector3 dir)
    {
        if (dir.IsAt(-Vector3.UnitZ))
            return new Vector3(-source.X, source.Y, -source.Z);
        return dir.IsAt(Vector3.UnitZ) ? source : Vector3.Transform(source, Quaternion.FromTo(Vector3.UnitZ, dir));
    }

    public static Vector3 rotateByDest(Vector3 src, Vector3 forward, Vector3 dest) =>
        rotateByDir(forward, (dest - src).ToDirection());

    public static Vector3 rotateByAngle(float angle, Vector3 source, Vector3 axis) => angle switch
    {
        // Half a turn always goes about the y axis: scripts rely on it.
        180 => new Vector3(-source.X, source.Y, -source.Z),
        0 => source,
        _ => Vector3.Transform(source, Quaternion.AngleAxis(angle, axis)),
    };

    private static void MoveInPlane(
        Transform? transform, float time, Vector3 end, int xEase, int yEase, EndLuaFunction? onEnd, bool isLocal)
    {
        if (transform == null)
            return;

        var move = Move(transform, time, end, xEase, yEase, yEase, isLocal);
        move.Completed = () =>
        {
            // The callback may destroy the object, which is no second end.
            var callback = onEnd;
            onEnd = null;
            callback?.Invoke();
        };
        move.Killed = () =>
        {
            // A move that a newer one replaced ends silently; one whose object went reports.
            if (transform == null)
                onEnd?.Invoke();
        };
    }

    /// <summary>Replaces the running moves by one for each axis; the y axis reports the end.</summary>
    private static Tween Move(Transform transform, float time, Vector3 end, int xEase, int yEase, int zEase, bool isLocal)
    {
        var tweens = Engine.Current.Tweens;
        tweens.Kill(transform);
        tweens.Move(transform, end, time, xEase, Axes.X, isLocal);
        tweens.Move(transform, end, time, zEase, Axes.Z, isLocal);
        return tweens.Move(transform, end, time, yEase, Axes.Y, isLocal);
    }
}
