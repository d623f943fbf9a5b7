using System.Xml;
using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>A gate of a city template. Cells are stored as offsets from the template's center.</summary>
public sealed class GT_LogicData_Sub
{
    public string show_name = "";

    /// <summary>The position of the gate's name, relative to the template's center.</summary>
    public Vector3 centre_show_offset;

    /// <summary>The cells that belong to the gate.</summary>
    public HashSet<Vector2i> bound_set = [];

    /// <summary>Cells that designers have marked. Not used by the game.</summary>
    public HashSet<Vector2i> walk_set = [];
    public HashSet<Vector2i> hold_set = [];

    /// <summary>Returns the gate's cells on the map.</summary>
    internal IEnumerable<Vector2i> GetMapCells(Vector2i centerCell) =>
        bound_set.Select(offset => HexCoordinates.HexAdd(centerCell, offset));

    /// <summary>Returns the map cell at <see cref="centre_show_offset"/>.</summary>
    internal Vector2i GetMapCenter(Vector2i centerCell)
    {
        var center = HexCoordinates.RCToWorld(centerCell.x, centerCell.y);
        return HexCoordinates.WorldToRC(center.X + centre_show_offset.X, center.Z + centre_show_offset.Z);
    }

    internal static GT_LogicData_Sub CreateByXml(XmlElement node) => new()
    {
        show_name = XMLUtils.getNodeAttributeStr(node, "show_name", ""),
        centre_show_offset = XMLUtils.getNodeAttributeVector3(node, "centre_show_offset", Vector3.Zero),
        bound_set = node.GetCells("bound_set_values"),
        walk_set = node.GetCells("walk_set_values"),
        hold_set = node.GetCells("hold_set_values"),
    };

    public void writeToXML(XmlElement node)
    {
        XMLUtils.setNodeAttributeStr(node, "show_name", show_name);
        XMLUtils.setNodeAttributeVector3(node, "centre_show_offset", centre_show_offset);
        node.SetCells("bound_set_values", bound_set);
        node.SetCells("walk_set_values", walk_set);
        node.SetCells("hold_set_values", hold_set);
    }
}
