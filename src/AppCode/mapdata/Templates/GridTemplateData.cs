using System.Xml;
using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>
/// A city or another group of buildings that is placed on the map as a unit. Positions are relative to the cell on which it is placed.
/// </summary>
public sealed class GridTemplateData
{
    /// <summary>Minimum size in a binary file, in bytes.</summary>
    internal const int MinByteCount = 49;

    private const int SeasonCount = 4;

    public int id;
    public string? desc;
    public GT_LogicData logic_data = new();
    public GT_EffectData effect_data = new();
    public GT_CharaData chara_data = new();

    /// <summary>Only stored in XML files, and not used.</summary>
    public string? write_md5_str;

    /// <summary>The objects of each season.</summary>
    public List<GT_BuildSubData>[] season_obj_lists = [[], [], [], []];

    /// <summary>The objects that are visible in all seasons.</summary>
    public List<GT_BuildSubData> other_list = [];

    /// <summary>The buildings, which are identified by their index in this list.</summary>
    public List<GT_BuildSubData> build_list = [];

    /// <summary>The buildings in the game's logic, by ID.</summary>
    public Dictionary<int, GT_LogicBuildData> logic_build_list = [];

    /// <summary>The areas of the ground that react to touches, each as X and Z of its center, followed by its size.</summary>
    public List<Vector4> floor_collider_list = [];

    /// <summary>Returns the position of a building; zero if the building isn't attached to an object.</summary>
    public Vector3 GetBuildOffset(int logic_id)
    {
        if (!logic_build_list.TryGetValue(logic_id, out var build) || build.build_bind_list is not [var first, ..])
            return Vector3.Zero;
        if (first.x < 0 || first.x >= build_list.Count)
            return Vector3.Zero;

        var bound = GridTemplateDataMgr.instance.GetBindData(logic_id)?.GetBindPos(first.y) ?? Vector3.Zero;
        return build_list[first.x].pos + bound;
    }

    internal static GridTemplateData CreateByFile(DataReader reader)
    {
        var read = new GridTemplateData { id = reader.ReadInt32(), desc = reader.ReadString() };
        read.logic_data.editor_range = reader.ReadInt32();
        read.effect_data.readFile(reader);
        read.chara_data.readFile(reader);
        for (var season = 0; season < SeasonCount; season++)
            read.season_obj_lists[season] = ReadObjects(reader);
        read.other_list = ReadObjects(reader);
        read.build_list = ReadObjects(reader);
        foreach (var build in reader.ReadList(8, GT_LogicBuildData.CreateByFile))
            read.logic_build_list[build.build_id] = build;
        read.floor_collider_list = reader.ReadList(16, static from => from.ReadVector4());
        return read;
    }

    public void writeFile(BinaryWriter writer)
    {
        writer.Write(id);
        writer.WriteText(desc);
        writer.Write(logic_data.editor_range);
        effect_data.writeFile(writer);
        chara_data.writeFile(writer);
        foreach (var objects in season_obj_lists)
            WriteObjects(writer, objects);
        WriteObjects(writer, other_list);
        WriteObjects(writer, build_list);
        writer.WriteList(logic_build_list.Values, static (to, build) => build.writeFile(to));
        writer.WriteList(floor_collider_list, static (to, rectangle) => to.Write(rectangle));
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
        for (var season = 0; season < SeasonCount; season++)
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
        if (element["chara_data"] is { } characters)
            read.chara_data.readFromXML(characters);

        foreach (var season in element.ItemsOf("season_obj_lists"))
        {
            if (XMLUtils.getNodeAttributeInt(season, "order", 0) is >= 0 and < SeasonCount and var order)
                read.season_obj_lists[order].AddRange(GetItems(season).Select(GT_BuildSubData.CreateByXml));
        }

        read.other_list = [.. GetItems(element["other_list"]).Select(GT_BuildSubData.CreateByXml)];
        read.build_list = [.. GetItems(element["build_list"]).Select(GT_BuildSubData.CreateByXml)];
        foreach (var build in GetItems(element["logic_data_list"]).Select(GT_LogicBuildData.CreateByXml))
            read.logic_build_list[build.build_id] = build;
        if (element["floor_collider_list"] is { } floor)
            read.floor_collider_list = [.. XMLUtils.getNodeAttributeVector4List(floor, "collider_data") ?? []];
        return read;
    }

    private static List<GT_BuildSubData> ReadObjects(DataReader reader) =>
        reader.ReadList(GT_BuildSubData.SerializedByteCount, GT_BuildSubData.CreateByFile);

    private static void WriteObjects(BinaryWriter writer, List<GT_BuildSubData> objects) =>
        writer.WriteList(objects, static (to, item) => item.writeFile(to));

    /// <summary>
    /// Returns the items of a list in an XML file, or none if its attribute "cnt" isn't positive. The exact number doesn't matter.
    /// </summary>
    private static IEnumerable<XmlElement> GetItems(XmlElement? list) =>
        list != null && XMLUtils.getNodeAttributeInt(list, "cnt", 0) > 0 ? list.ChildNodes.OfType<XmlElement>() : [];

    private static void WriteItems<T>(XmlElement list, IReadOnlyCollection<T> items, Action<XmlElement, T> writeItem)
    {
        XMLUtils.setNodeAttributeInt(list, "cnt", items.Count);
        foreach (var item in items)
            writeItem(list.AddChild("DataInfo"), item);
    }
}
