using System.Xml;
using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>
/// The roles of the cells around a template's center, stored as offsets from <see cref="city_show_rc"/>. Binary files only contain the
/// range, so cells have no roles in the game.
/// </summary>
public sealed class GT_LogicData
{
    // The roles of cells. Gates have the roles from 1 to the number of gates.
    public const int NoRole = -1;
    public const int NoLogic = 0;
    public const int Center = 10;
    public const int WalkableCenter = 11;
    public const int HoldPoint = 100;
    public const int NextToHoldPoint = 101;
    private const int FirstCityTemplateId = 200;
    private const int CityGateCount = 4;

    /// <summary>The template's range. Cells at this distance from the center or farther can't have a role.</summary>
    public int editor_range;

    /// <summary>Templates with an ID of 200 or higher are cities, which have four gates by default.</summary>
    public int template_id;

    /// <summary>The map cell on which the template was last placed. The roles of map cells are determined relative to it.</summary>
    public Vector2i city_show_rc;

    /// <summary>The position of the template's name.</summary>
    public Vector3 centre_show_offset;

    public HashSet<Vector2i> nologic_set = [];
    public HashSet<Vector2i> holdpt_set = [];
    public HashSet<Vector2i> centre_logic_set = [];
    public HashSet<Vector2i> centre_walk_set = [];

    /// <summary>The number of gates, and the gates themselves. The cells of gate n have the role n, starting at 1.</summary>
    public int door_cnt;
    public List<GT_LogicData_Sub> door_sub_list = [];

    internal IEnumerable<GT_LogicData_Sub> Gates => door_sub_list.Take(door_cnt);

    /// <summary>All cells on the map that belong to a gate, gate by gate.</summary>
    internal IEnumerable<Vector2i> GateCells => Gates.SelectMany(gate => gate.GetMapCells(city_show_rc));

    /// <summary>Returns the cells with a role; null for roles that aren't stored, such as <see cref="NextToHoldPoint"/>.</summary>
    public HashSet<Vector2i>? GetLogicSet(int logic_type) => logic_type switch
    {
        NoLogic => nologic_set,
        Center => centre_logic_set,
        WalkableCenter => centre_walk_set,
        HoldPoint => holdpt_set,
        > 0 when logic_type <= Math.Min(door_cnt, door_sub_list.Count) => door_sub_list[logic_type - 1].bound_set,
        _ => null,
    };

    /// <summary>Returns the role of a cell on the map.</summary>
    /// <param name="rc">The row and column of the cell.</param>
    public int GetLogicType(Vector2i rc)
    {
        var offset = HexCoordinates.HexSub(rc, city_show_rc);
        if (nologic_set.Contains(offset))
            return NoLogic;
        if (holdpt_set.Contains(offset))
            return HoldPoint;
        if (holdpt_set.Count > 0 && GetNeighbors(rc).Any(neighbor => holdpt_set.Contains(HexCoordinates.HexSub(neighbor, city_show_rc))))
            return NextToHoldPoint;
        if (centre_logic_set.Contains(offset))
            return Center;
        if (centre_walk_set.Contains(offset))
            return WalkableCenter;

        var gate = door_sub_list.FindIndex(gate => gate.bound_set.Contains(offset));
        return gate < 0 || gate >= door_cnt ? NoRole : gate + 1;
    }

    /// <summary>
    /// Replaces the role of a cell on the map. Returns false if the cell is a hold point or next to one, or if it can't become a hold point
    /// because a neighbor has a role.
    /// </summary>
    /// <param name="rc">The row and column of the cell.</param>
    public bool AddLogicRC(int logic_type, Vector2i rc)
    {
        if (HexCoordinates.HexDistance(rc.x, rc.y, city_show_rc.x, city_show_rc.y) >= editor_range)
            return true;

        var oldType = GetLogicType(rc);
        if (oldType == logic_type)
            return true;
        if (oldType >= HoldPoint)
            return false;

        var offset = HexCoordinates.HexSub(rc, city_show_rc);
        if (logic_type == HoldPoint)
        {
            if (GetNeighbors(rc).Any(neighbor => GetLogicType(neighbor) != NoRole))
                return false;
        }
        else
        {
            GetLogicSet(oldType)?.Remove(offset);
        }

        GetLogicSet(logic_type)?.Add(offset);
        return true;
    }

    /// <summary>Removes a role from a cell on the map.</summary>
    /// <param name="rc">The row and column of the cell.</param>
    public void RemoveLogicRC(int logic_type, Vector2i rc) => GetLogicSet(logic_type)?.Remove(HexCoordinates.HexSub(rc, city_show_rc));

    /// <summary>Replaces all gates with empty ones if <see cref="door_cnt"/> has changed.</summary>
    public void DoorCntChange()
    {
        if (door_sub_list.Count != door_cnt)
            door_sub_list = [.. Enumerable.Range(0, Math.Max(0, door_cnt)).Select(static _ => new GT_LogicData_Sub())];
    }

    public void readFromXML(XmlElement element)
    {
        editor_range = XMLUtils.getNodeAttributeInt(element, "editor_range", editor_range);
        nologic_set = element.GetCells("nologic_set_values");
        holdpt_set = element.GetCells("holdpt_set_values");
        centre_show_offset = XMLUtils.getNodeAttributeVector3(element, "centre_show_offset", Vector3.Zero);
        centre_logic_set = element.GetCells("centre_logic_set_values");
        centre_walk_set = element.GetCells("centre_walk_set_values");

        var count = element["door_list"] is { } list ? XMLUtils.getNodeAttributeInt(list, "door_cnt", 0) : 0;
        var defaultCount = template_id < FirstCityTemplateId ? 0 : CityGateCount;
        door_cnt = count != 0 ? count : defaultCount;
        door_sub_list = door_cnt < 1 ? [] : [.. element.ItemsOf("door_list").Select(GT_LogicData_Sub.CreateByXml)];
        while (door_sub_list.Count < door_cnt)
            door_sub_list.Add(new GT_LogicData_Sub());
    }

    public void writeToXML(XmlElement element)
    {
        XMLUtils.setNodeAttributeInt(element, "editor_range", editor_range);
        element.SetCells("nologic_set_values", nologic_set);
        element.SetCells("holdpt_set_values", holdpt_set);
        XMLUtils.setNodeAttributeVector3(element, "centre_show_offset", centre_show_offset);
        element.SetCells("centre_logic_set_values", centre_logic_set);
        element.SetCells("centre_walk_set_values", centre_walk_set);
        if (door_cnt < 1)
            return;

        var list = element.AddChild("door_list");
        XMLUtils.setNodeAttributeInt(list, "door_cnt", door_cnt);
        foreach (var gate in door_sub_list)
            gate.writeToXML(list.AddChild("DataInfo"));
    }

    private static Vector2i[] GetNeighbors(Vector2i cell) => HexNeighbors.GetDistRCEditor(cell.x, cell.y, 1, out _);
}
