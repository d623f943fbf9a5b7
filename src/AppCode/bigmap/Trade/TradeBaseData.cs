namespace GameEngine.GameData;

/// <summary>The trade map's camera and extent. Angles are in degrees.</summary>
[LuaVisible]
public sealed class TradeBaseData
{
    public float view_dist;
    public float view_fov;
    public float angle_y;
    public float angle_x;

    // Center of the map.
    public float x;
    public float y;

    // Size of the map.
    public float w;
    public float z;

    internal MapViewSettings ViewSettings
    {
        get => new(view_dist, view_fov, angle_x, angle_y, x, y, w, z);
        set => (view_dist, view_fov, angle_x, angle_y, x, y, w, z) = value;
    }
}
