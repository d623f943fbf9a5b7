namespace GameEngine.GameData;

/// <summary>The trade map's camera and extent.</summary>
[LuaVisible]
public sealed class TradeBaseData
{
    public float view_dist;
    public float view_fov;

    /// <summary>Rotation around the vertical axis, in degrees.</summary>
    public float angle_y;
    public float angle_x;

    /// <summary>Center of the map.</summary>
    public float x;
    public float y;

    /// <summary>Size of the map.</summary>
    public float w;
    public float z;

    internal MapFrame Frame
    {
        get => new(view_dist, view_fov, angle_x, angle_y, x, y, w, z);
        set => (view_dist, view_fov, angle_x, angle_y, x, y, w, z) = value;
    }
}
