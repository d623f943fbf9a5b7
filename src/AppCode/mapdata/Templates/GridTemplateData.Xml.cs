using System.Xml;
using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

// The editor's XML format. Each list states its number of items. If the number is 0, the list isn't read; otherwise, the number is ignored.
public sealed partial class GridTemplateData
{
    internal static GridTemplateData CreateByXml(XmlElement element)
    {
        var read = new GridTemplateData { id = XMLUtils.getNodeAttributeInt(element, "id", 0) };
        if (element.HasAttribute("desc"))
            read.desc = element.GetAttribute("desc");
        if (element.HasAttribute("write_md5_str"))
            read.write_md5_str = element.GetAttribute("write_md5_str");
        read.logic_data.template_id = read.id;
        if (element["logic_data"] is { } logic)
            read.logic_data.readFromXML(logic);
        if (element["effect_data"] is { } effects)
            read.effect_data.readFromXML(effects);
        if (element["chara_data"] is { } figures)
            read.chara_data.readFromXML(figures);

        foreach (var season in element.ItemsOf("season_obj_lists"))
        {
            if (XMLUtils.getNodeAttributeInt(season, "order", 0) is >= 0 and < Seasons and var order)
                read.season_obj_lists[order].AddRange(ItemsOf(season).Select(GT_BuildSubData.CreateByXml));
        }

        read.other_list = [.. ItemsOf(element["other_list"]).Select(GT_BuildSubData.CreateByXml)];
        read.build_list = [.. ItemsOf(element["build_list"]).Select(GT_BuildSubData.CreateByXml)];
        foreach (var build in ItemsOf(element["logic_data_list"]).Select(GT_LogicBuildData.CreateByXml))
            read.logic_build_list[build.build_id] = build;
        if (element["floor_collider_list"] is { } floor)
            read.floor_collider_list = [.. XMLUtils.getNodeAttributeVector4List(floor, "collider_data") ?? []];
        return read;
    }

    public void writeToXML(XmlElement element)
    {
        XMLUtils.setNodeAttributeInt(element, "id", id);
        XMLUtils.setNodeAttributeStr(element, "desc", desc ?? "");
        XMLUtils.setNodeAttributeStr(element, "write_md5_str", write_md5_str ?? "");
        logic_data.writeToXML(element.AddChild("logic_data"));
        effect_data.writeToXML(element.AddChild("effect_data"));
        chara_data.writeToXML(element.AddChild("chara_data"));

        var seasons = element.AddChild("season_obj_lists");
        for (var season = 0; season < Seasons; season++)
        {
            var list = seasons.AddChild("sub_node");
            XMLUtils.setNodeAttributeInt(list, "order", season);
            WriteItems(list, season_obj_lists[season], static (node, item) => item.writeToXML(node));
        }

        WriteItems(element.AddChild("other_list"), other_list, static (node, item) => item.writeToXML(node));
        WriteItems(element.AddChild("build_list"), build_list, static (node, item) => item.writeToXML(node));
        WriteItems(element.AddChild("logic_data_list"), logic_build_list.Values, static (node, build) => build.writeToXML(node));
        if (floor_collider_list.Count > 0)
            XMLUtils.setNodeAttributeVector4List(element.AddChild("floor_collider_list"), "collider_data", [.. floor_collider_list]);
    }

    private static IEnumerable<XmlElement> ItemsOf(XmlElement? list) =>
        list != null && XMLUtils.getNodeAttributeInt(list, "cnt", 0) > 0 ? list.ChildNodes.OfType<XmlElement>() : [];

    private static void WriteItems<T>(XmlElement list, IReadOnlyCollection<T> items, Action<XmlElement, T> write)
    {
        XMLUtils.setNodeAttributeInt(list, "cnt", items.Count);
        foreach (var item in items)
            write(list.AddChild("DataInfo"), item);
    }
}
