using System.Xml;
using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>The camera settings of a map. Angles are in degrees.</summary>
public struct GridSceneCameraData
{
    public float view_height;
    public float view_fov;
    public float min_angle;
    public float max_angle;
    public float view_angle;
    public float min_scale;
    public float max_scale;

    /// <summary>
    /// Offsets from the edges of the map to the limits of the view, in squares: start X, start Z, end X, end Z. With 0, the view ends at
    /// the edge.
    /// </summary>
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

    /// <summary>Throws if the settings are invalid, since the camera could then show the whole map at once, or nothing.</summary>
    internal static GridSceneCameraData CreateByFile(DataReader reader)
    {
        var read = Read(reader);
        return read.GetValidationError() is { } error ? throw new InvalidDataException(error) : read;
    }

    internal static GridSceneCameraData CreateByXml(XmlElement element)
    {
        var read = new GridSceneCameraData();
        read.InitDefault();
        read.view_height = XMLUtils.getNodeAttributeFloat(element, "相机高度", read.view_height);
        read.view_fov = XMLUtils.getNodeAttributeFloat(element, "相机FOV", read.view_fov);
        read.view_angle = XMLUtils.getNodeAttributeFloat(element, "相机角度", read.view_angle);
        read.min_angle = XMLUtils.getNodeAttributeFloat(element, "最小角度", read.min_angle);
        read.max_angle = XMLUtils.getNodeAttributeFloat(element, "最大角度", read.max_angle);
        read.min_scale = XMLUtils.getNodeAttributeFloat(element, "最小缩放", read.min_scale);
        read.max_scale = XMLUtils.getNodeAttributeFloat(element, "最大缩放", read.max_scale);
        read.fix_bound = XMLUtils.getNodeAttributeVector4(element, "视野修正", read.fix_bound);
        return read;
    }

    public readonly void writeToXML(XmlElement element)
    {
        XMLUtils.setNodeAttributeFloat(element, "相机高度", view_height);
        XMLUtils.setNodeAttributeFloat(element, "相机FOV", view_fov);
        XMLUtils.setNodeAttributeFloat(element, "相机角度", view_angle);
        XMLUtils.setNodeAttributeFloat(element, "最小角度", min_angle);
        XMLUtils.setNodeAttributeFloat(element, "最大角度", max_angle);
        XMLUtils.setNodeAttributeFloat(element, "最小缩放", min_scale);
        XMLUtils.setNodeAttributeFloat(element, "最大缩放", max_scale);
        XMLUtils.setNodeAttributeVector4(element, "视野修正", fix_bound);
    }

    /// <summary>
    /// Returns an error message if the settings are invalid; null if they are valid. A height of 0 is valid and means that the map has no
    /// camera settings.
    /// </summary>
    public readonly string? GetValidationError() => view_height == 0 ? null
        : GetRangeError(nameof(view_height), view_height, 1, 1000)
            ?? GetRangeError(nameof(view_fov), view_fov, 1, 179)
            ?? GetRangeError(nameof(min_scale), min_scale, 0.05f, 20)
            ?? GetRangeError(nameof(max_scale), max_scale, 0.05f, 20)
            ?? (float.IsFinite(min_angle + max_angle + view_angle + fix_bound.LengthSquared()) ? null : "an angle or fix_bound isn't a finite number");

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

    /// <summary>The limits themselves are valid, because saving as XML can round a value to a limit.</summary>
    private static string? GetRangeError(string name, float value, float min, float max) =>
        value >= min && value <= max ? null : $"{name} is {value}, not between {min} and {max}";
}
