using System.Xml;
using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>The initial content of a cell on a server.</summary>
/// <param name="id">The RC index.</param>
/// <param name="build_type">0 for a player's starting position, 1 for a resource point, otherwise the main type of a building.</param>
/// <param name="build_subtype">Starts at 0.</param>
public record struct GridBuildServerData(int id, byte state_id, byte sub_state, byte build_type, byte build_subtype, byte build_level)
{
    public const byte PlayerType = 0;
    public const byte ResType = 1;

    /// <summary>Doesn't change the state and sub-state, which aren't part of the element.</summary>
    public void readFromXML(XmlElement data_node)
    {
        id = XMLUtils.getNodeAttributeInt(data_node, "编号", 0);
        build_type = XMLUtils.getNodeAttributeByte(data_node, "建筑类型", 0);
        build_subtype = XMLUtils.getNodeAttributeByte(data_node, "建筑子类型", 0);
        build_level = XMLUtils.getNodeAttributeByte(data_node, "建筑等级", 0);
    }

    /// <param name="xml">Unused.</param>
    public readonly void writeToXML(XmlDocument? xml, XmlElement data_node)
    {
        XMLUtils.setNodeAttributeInt(data_node, "编号", id);
        XMLUtils.setNodeAttributeByte(data_node, "建筑类型", build_type);
        if (build_type == PlayerType)
            return;

        XMLUtils.setNodeAttributeByte(data_node, "建筑子类型", build_subtype);
        XMLUtils.setNodeAttributeByte(data_node, "建筑等级", build_level);
    }

    /// <summary>Does nothing, like <see cref="readFile"/>, because these records are only stored as XML.</summary>
    public readonly void writeFile(BinaryWriter writer)
    {
    }

    public readonly void readFile(DataReader reader, int version)
    {
    }
}
