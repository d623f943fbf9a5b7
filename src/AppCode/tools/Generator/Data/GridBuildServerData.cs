using System.Xml;
using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>What stands on a cell when a server begins.</summary>
/// <param name="id">RC index.</param>
/// <param name="build_type">0 the first place of a player, 1 a resource point, else the main type of a building.</param>
/// <param name="build_subtype">Counts from 0.</param>
public record struct GridBuildServerData(int id, byte state_id, byte sub_state, byte build_type, byte build_subtype, byte build_level)
{
    public const byte PlayerType = 0;
    public const byte ResType = 1;

    /// <summary>The state and its part stay as they are.</summary>
    public void readFromXML(XmlElement data_node)
    {
        id = XMLUtils.getNodeAttributeInt(data_node, "编号", 0);
        build_type = XMLUtils.getNodeAttributeByte(data_node, "建筑类型", 0);
        build_subtype = XMLUtils.getNodeAttributeByte(data_node, "建筑子类型", 0);
        build_level = XMLUtils.getNodeAttributeByte(data_node, "建筑等级", 0);
    }

    /// <param name="xml">Has no effect.</param>
    public readonly void writeToXML(XmlDocument? xml, XmlElement data_node)
    {
        XMLUtils.setNodeAttributeInt(data_node, "编号", id);
        XMLUtils.setNodeAttributeByte(data_node, "建筑类型", build_type);
        if (build_type == PlayerType)
            return;

        XMLUtils.setNodeAttributeByte(data_node, "建筑子类型", build_subtype);
        XMLUtils.setNodeAttributeByte(data_node, "建筑等级", build_level);
    }

    /// <summary>Has no effect, as the next one: only the editor's file keeps the record.</summary>
    public readonly void writeFile(BinaryWriter writer)
    {
    }

    public readonly void readFile(DataReader reader, int version)
    {
    }
}
