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

    /// <summary>Refuses numbers that would bring the whole map into view, or none of it.</summary>
    internal static GridSceneCameraData CreateByFile(DataReader reader)
    {
        var read = Read(reader);
        return read.IsSound() ? read : throw new InvalidDataException("a map can't be looked at like that");
    }

    private static GridSceneCameraData Read(DataReader reader) => new()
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

    /// <summary>All zeros stand for a map that was never looked at.</summary>
    private readonly bool IsSound() => view_height == 0
        || (view_height is > 1 and < 1000 && view_fov is > 1 and < 179
            && min_scale is > 0.05f and < 20 && max_scale is > 0.05f and < 20
            && float.IsFinite(min_angle + max_angle + view_angle) && float.IsFinite(fix_bound.LengthSquared()));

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
