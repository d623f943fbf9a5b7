using GameEngine.GameData;

namespace GameEngine.SceneNS;

/// <summary>How a map is looked at. Angles are degrees.</summary>
public struct GridSceneCameraData
{
    public float view_height;
    public float view_fov;
    public float min_angle;
    public float max_angle;
    public float view_angle;
    public float min_scale;
    public float max_scale;

    /// <summary>Where the view must stay, in squares: start x, start z, end x, end z.</summary>
    public Vector4 fix_bound;

    public void InitDefault()
    {
        view_height = 72;
        view_fov = 28.5f;
        min_angle = 30;
        max_angle = 90;
        view_angle = 45;
        min_scale = 0.69f;
        max_scale = 1.3f;
        fix_bound = Vector4.Zero;
    }

    internal static GridSceneCameraData CreateByFile(DataReader reader) => new()
    {
        view_height = reader.ReadSingle(),
        view_fov = reader.ReadSingle(),
        view_angle = reader.ReadSingle(),
        min_angle = reader.ReadSingle(),
        max_angle = reader.ReadSingle(),
        min_scale = reader.ReadSingle(),
        max_scale = reader.ReadSingle(),
        fix_bound = reader.ReadVector4(),
    };

    public readonly void writeFile(BinaryWriter writer)
    {
        writer.Write(view_height);
        writer.Write(view_fov);
        writer.Write(view_angle);
        writer.Write(min_angle);
        writer.Write(max_angle);
        writer.Write(min_scale);
        writer.Write(max_scale);
        writer.Write(fix_bound);
    }
}
