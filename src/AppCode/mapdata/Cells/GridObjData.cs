using System.Xml;
using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>A mountain or a group of trees.</summary>
public struct GridObjData
{
    internal const int SerializedByteCount = 14;

    private const int BlockLength = GridSceneDefine.obj_update_rc * GridSceneDefine.GRID_SIZE;

    /// <summary>The ID of the object in the map editor; 0 in the game. Not saved.</summary>
    public int obj_uid;

    /// <summary>1 for mountains, 2 for trees.</summary>
    public byte path_type;
    public byte sub_type;

    /// <summary>World position.</summary>
    public Vector3 pos;

    /// <summary>Returns the key of the object block that contains the position.</summary>
    public readonly int CalcObjRC() =>
        GridSceneDefine.GetDataIDByRC(DeterministicMath.Truncate(pos.Z / BlockLength), DeterministicMath.Truncate(pos.X / BlockLength));

    public readonly string GenUniStr() =>
        $"{path_type}_{sub_type}_{pos.X:0.00}_{pos.Z:0.00}";

    internal static GridObjData CreateByFile(DataReader reader) =>
        new() { path_type = reader.ReadByte(), sub_type = reader.ReadByte(), pos = reader.ReadVector3() };

    internal static GridObjData CreateByXml(XmlElement element) => new()
    {
        path_type = XMLUtils.getNodeAttributeByte(element, "path_type", 0),
        sub_type = XMLUtils.getNodeAttributeByte(element, "sub_type", 0),
        pos = XMLUtils.getNodeAttributeVector3(element, "pos", Vector3.Zero),
    };

    public readonly void writeToXML(XmlElement element)
    {
        XMLUtils.setNodeAttributeByte(element, "path_type", path_type);
        XMLUtils.setNodeAttributeByte(element, "sub_type", sub_type);
        XMLUtils.setNodeAttributeVector3(element, "pos", pos);
    }

    public readonly void writeFile(BinaryWriter writer)
    {
        writer.Write(path_type);
        writer.Write(sub_type);
        writer.Write(pos);
    }
}
