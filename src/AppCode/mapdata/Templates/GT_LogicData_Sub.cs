using System.Xml;
using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>A gate of a city template. Cells are steps from the template's centre cell.</summary>
public sealed class GT_LogicData_Sub
{
    public string show_name = "";

    /// <summary>Where the gate's name stands, from the template's centre on.</summary>
    public Vector3 centre_show_offset;

    /// <summary>The area that belongs to the gate.</summary>
    public HashSet<Vector2i> bound_set = [];

    /// <summary>Kept for the editors.</summary>
    public HashSet<Vector2i> walk_set = [];
    public HashSet<Vector2i> hold_set = [];

    /// <summary>The area around a template that stands on a cell.</summary>
    internal IEnumerable<Vector2i> CellsAround(Vector2i rc) => bound_set.Select(offset => HexCoordinates.HexAdd(rc, offset));

    /// <summary>The cell that <see cref="centre_show_offset"/> leads to from there.</summary>
    internal Vector2i CentreAround(Vector2i rc)
    {
        var centre = HexCoordinates.RCToWorld(rc.x, rc.y);
        return HexCoordinates.WorldToRC(centre.X + centre_show_offset.X, centre.Z + centre_show_offset.Z);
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
