namespace GameEngine.GameData;

/// <summary>The ID, camera and extent of the audit map.</summary>
public sealed class AuditMapBaseData
{
    public float view_dist;
    public float view_fov;

    /// <summary>Rotation around the vertical axis, in degrees.</summary>
    public float angle_y;
    public float angle_x;
    public float map_center_x;
    public float map_center_y;
    public float map_border_w;
    public float map_border_h;
    public int map_id;

    internal MapFrame Frame
    {
        get => new(view_dist, view_fov, angle_x, angle_y, map_center_x, map_center_y, map_border_w, map_border_h);
        set => (view_dist, view_fov, angle_x, angle_y, map_center_x, map_center_y, map_border_w, map_border_h) = value;
    }
}
