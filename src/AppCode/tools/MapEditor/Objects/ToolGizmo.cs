/// <summary>Marks an object for the map designers' tools. The mark isn't visible.</summary>
[LuaVisible]
public sealed class ToolGizmo : Component
{
    public GizmoType gizmo_type = GizmoType.创建;

    private Vector3 _drawSize = Vector3.One;

    /// <summary>Y is at least 1.</summary>
    public Vector3 draw_size
    {
        get => _drawSize;
        set => _drawSize = value with { Y = Math.Max(value.Y, 1) };
    }

    /// <summary>Does nothing. Only exists because scripts call it.</summary>
    public static void AttachToObject(SceneObject obj, GizmoType gizmo_type)
    {
    }

    public enum GizmoType
    {
        无 = 0,
        选中 = 1,
        创建 = 2,
        移动 = 3,
        旋转缩放 = 4,
    }
}
