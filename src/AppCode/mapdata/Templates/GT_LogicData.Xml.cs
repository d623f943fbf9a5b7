using System.Xml;
using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

// The editor's XML format. Roles and gates are only stored here.
public sealed partial class GT_LogicData
{
    private const int FirstCityId = 200;
    private const int CityGates = 4;

    public void readFromXML(XmlElement element)
    {
        editor_range = XMLUtils.getNodeAttributeInt(element, "editor_range", editor_range);
        nologic_set = element.GetCells("nologic_set_values");
        holdpt_set = element.GetCells("holdpt_set_values");
        centre_show_offset = XMLUtils.getNodeAttributeVector3(element, "centre_show_offset", Vector3.Zero);
        centre_logic_set = element.GetCells("centre_logic_set_values");
        centre_walk_set = element.GetCells("centre_walk_set_values");

        var count = element["door_list"] is { } list ? XMLUtils.getNodeAttributeInt(list, "door_cnt", 0) : 0;
        var defaultCount = template_id < FirstCityId ? 0 : CityGates;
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
}
