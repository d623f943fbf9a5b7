namespace GameEngine.Utils;

/// <summary>Timed movements and rotations with a callback for scripts, and rotations of direction vectors.</summary>
[LuaVisible]
public static class TransformUtils
{
    /// <summary>Moves an object in its parent's space. The z axis uses the easing of the y axis.</summary>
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

    /// <summary>Rotates to the angles along the shortest path. Running movements continue.</summary>
    public static void TransformTweenRotate3D(
        Transform? transform, float move_time, float end_x, float end_y, float end_z, int ease, EndLuaFunction? onEndLuaFunc)
    {
        if (transform == null)
            return;

        var rotation = Engine.Current.Tweens.Rotate(transform, new Vector3(end_x, end_y, end_z), move_time, ease);
        rotation.Completed = () => onEndLuaFunc?.Invoke();
    }

    /// <summary>Rotates a vector by the rotation that turns the +z axis toward <paramref name="dir"/>.</summary>
    public static Vector3 rotateByDir(Vector3 source, Vector3 dir)
    {
        if (dir.IsCloseTo(-Vector3.UnitZ))
            return new Vector3(-source.X, source.Y, -source.Z);
        return dir.IsCloseTo(Vector3.UnitZ) ? source : Vector3.Transform(source, Quaternion.FromTo(Vector3.UnitZ, dir));
    }

    public static Vector3 rotateByDest(Vector3 src, Vector3 forward, Vector3 dest) =>
        rotateByDir(forward, (dest - src).ToDirection());

    public static Vector3 rotateByAngle(float angle, Vector3 source, Vector3 axis) => angle switch
    {
        // Scripts rely on 180 degrees always rotating around the y axis.
        180 => new Vector3(-source.X, source.Y, -source.Z),
        0 => source,
        _ => Vector3.Transform(source, Quaternion.AngleAxis(angle, axis)),
    };

    private static void MoveInPlane(
        Transform? transform, float duration, Vector3 endPosition, int xEase, int yEase, EndLuaFunction? onEnd, bool isLocal)
    {
        if (transform == null)
            return;

        var move = Move(transform, duration, endPosition, xEase, yEase, yEase, isLocal);
        move.Completed = () =>
        {
            // Cleared first: if the callback destroys the object, Killed must not call it again.
            var callback = onEnd;
            onEnd = null;
            callback?.Invoke();
        };
        move.Killed = () =>
        {
            // A movement that was replaced by another one ends silently. If the object was destroyed, the end is reported.
            if (transform == null)
                onEnd?.Invoke();
        };
    }

    /// <summary>Stops all tweens of the object and starts one per axis. Returns the tween of the y axis, which reports the end.</summary>
    private static Tween Move(Transform transform, float duration, Vector3 endPosition, int xEase, int yEase, int zEase, bool isLocal)
    {
        var tweens = Engine.Current.Tweens;
        tweens.Kill(transform);
        tweens.Move(transform, endPosition, duration, xEase, Axes.X, isLocal);
        tweens.Move(transform, endPosition, duration, zEase, Axes.Z, isLocal);
        return tweens.Move(transform, endPosition, duration, yEase, Axes.Y, isLocal);
    }

    /// <summary>Called without arguments when a movement has ended.</summary>
    [LuaVisible]
    public delegate void EndLuaFunction(params object?[] args);
}
