/// <summary>
/// Small operations on scene objects for scripts, which pass plain numbers. Null and objects of the wrong type are ignored.
/// </summary>
[LuaVisible]
public static partial class GameObjectHelper
{
    public static void localPosition(object? obj, float x, float y, float z)
    {
        if (TransformOf(obj) is Transform transform)
            transform.LocalPosition = new Vector3(x, y, z);
    }

    public static void position(object? obj, float x, float y, float z)
    {
        if (TransformOf(obj) is Transform transform)
            transform.Position = new Vector3(x, y, z);
    }

    public static void localScale(object? obj, float x, float y, float z)
    {
        if (TransformOf(obj) is Transform transform)
            transform.LocalScale = new Vector3(x, y, z);
    }

    public static void childrenLocalScale(object? obj, float x, float y, float z)
    {
        if (TransformOf(obj) is not Transform transform)
            return;

        for (var i = 0; i < transform.ChildCount; i++)
            transform.GetChild(i).LocalScale = new Vector3(x, y, z);
    }

    public static void eulerAngles(object? obj, float x, float y, float z)
    {
        if (TransformOf(obj) is Transform transform)
            transform.EulerAngles = new Vector3(x, y, z);
    }

    public static void localRotation(object? obj, float x, float y, float z, float w)
    {
        if (TransformOf(obj) is Transform transform)
            transform.LocalRotation = new Quaternion(x, y, z, w);
    }

    public static void localRotationEuler(object? obj, float x, float y, float z)
    {
        if (TransformOf(obj) is Transform transform)
            transform.LocalEulerAngles = new Vector3(x, y, z);
    }

    public static void localPositionG(SceneObject? obj, float x, float y, float z) => localPosition(obj, x, y, z);

    public static void positionG(SceneObject? obj, float x, float y, float z) => position(obj, x, y, z);

    public static void localPositionC(Component? obj, float x, float y, float z) => localPosition(obj, x, y, z);

    public static void positionC(Component? obj, float x, float y, float z) => position(obj, x, y, z);

    /// <summary>Rotates to the angles along the shortest path.</summary>
    public static void DORotate(Transform t, float x, float y, float z, float duration) =>
        Engine.Current.Tweens.Turn(t, new Vector3(x, y, z), duration);

    /// <summary>Moves in the parent's space. Pauses the object's running tweens.</summary>
    public static void DOLocalMove(Transform t, float x, float y, float z, float duration)
    {
        const int InOutSine = 4;
        Engine.Current.Tweens.Pause(t);
        Engine.Current.Tweens.Move(t, new Vector3(x, y, z), duration, InOutSine, isLocal: true);
    }

    private static Transform? TransformOf(object? obj) => obj switch
    {
        SceneObject { IsDestroyed: false } found => found.Transform,
        Component { IsDestroyed: false } found => found.Transform,
        _ => null,
    };
}
