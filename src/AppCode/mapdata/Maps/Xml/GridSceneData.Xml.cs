using System.Xml;
using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

// Reads and writes the XML files of a map, which have the same parts as its binary files. Cells with the same content share an element that
// lists their RC indices. Reading also fills the map editor's tables by RC index.
public sealed partial class GridSceneData
{
    private const string EntryName = "DataInfo";
    private const string CellsName = "编号段";
    private const string StateDefaultsName = "州郡块信息";
    private const string StateName = "州郡归属";
    private const string OrderKeyName = "Key";
    private const string OrderValueName = "Value";
    private const string SceneIdName = "场景编号";
    private const string WidthName = "GRID_W";
    private const string HeightName = "GRID_H";
    private const string RandomName = "随机种子";
    private const string GroundDefaultsName = "默认块信息";
    private const string GroundName = "渲染图层";
    private const int DefaultSize = 100;
    private const string PointsSection = "GridResNode";
    private const string VersionName = "版本";
    private const string PointsStateName = "州归属";
    private const string KindName = "type_lv";

    /// <param name="data_node">The root element of the file.</param>
    /// <param name="data_type">0 for the visible part, 1 for states and cities, 2 for resource points and buildings.</param>
    public void readFromXML(XmlElement data_node, int data_type)
    {
        switch (data_type)
        {
            case GridSceneDataMgr.RenderPart:
                ReadRenderXml(data_node);
                break;
            case GridSceneDataMgr.LogicPart:
                ReadLogicXml(data_node);
                break;
            case GridSceneDataMgr.ResPart:
                ReadResourcesXml(data_node);
                break;
        }
    }

    /// <summary>Before writing, each square and cell gets its own value, and the defaults of all blocks are recalculated.</summary>
    /// <param name="new_ver_time">Whether to set the version of the resource points to the current time.</param>
    public void writeToXML(XmlElement data_node, int data_type, bool new_ver_time)
    {
        switch (data_type)
        {
            case GridSceneDataMgr.RenderPart:
                WriteRenderXml(data_node);
                break;
            case GridSceneDataMgr.LogicPart:
                WriteLogicXml(data_node);
                break;
            case GridSceneDataMgr.ResPart:
                WriteResourcesXml(data_node, new_ver_time);
                break;
        }
    }

    /// <summary>Returns the side length of a map, in cells. The value isn't validated.</summary>
    internal static int ReadSize(XmlElement data_node) => XMLUtils.getNodeAttributeInt(data_node, HeightName, DefaultSize);

    private static byte[] ReadDefaults(XmlElement data_node, string name, int blocks) =>
        XMLUtils.getNodeAttributeByteList(data_node, name, blocks * blocks) ?? new byte[blocks * blocks];

    private static int[] ReadCells(XmlElement entry) => XMLUtils.getNodeAttributeIntList(entry, CellsName) ?? [];

    /// <summary>Writes an element for each group of cells with the same content, in the order of the dictionary.</summary>
    private static void WriteGroups<T>(
        XmlElement section, Dictionary<T, List<int>> groups, Action<XmlElement, T> writeShared, string name = EntryName)
        where T : notnull
    {
        foreach (var (shared, cells) in groups)
        {
            var entry = section.AddChild(name);
            writeShared(entry, shared);
            XMLUtils.setNodeAttributeIntList(entry, CellsName, [.. cells]);
        }
    }

    private void ReadLogicXml(XmlElement data_node)
    {
        rc_fullstate_default_arr = ReadDefaults(data_node, StateDefaultsName, LogicBlocks);
        fullstate_order_dic = [];
        foreach (var entry in data_node.ItemsOf("GridStateOrderNode"))
            fullstate_order_dic[XMLUtils.getNodeAttributeByte(entry, OrderKeyName, 0)] = XMLUtils.getNodeAttributeByte(entry, OrderValueName, 0);

        grid_fullstate_dic = new SparseGrid<byte>();
        foreach (var entry in data_node.ItemsOf("GridFullStateNode"))
        {
            var state = XMLUtils.getNodeAttributeByte(entry, StateName, 0);
            foreach (var index in ReadCells(entry))
                grid_fullstate_dic[index] = state;
        }

        ReadCitiesXml(data_node);
    }

    private void WriteLogicXml(XmlElement data_node)
    {
        GenRCSubStateDefalutArr();
        XMLUtils.setNodeAttributeByteList(data_node, StateDefaultsName, rc_fullstate_default_arr);
        var cells = GroupStates();
        WriteGroups(data_node.AddChild("GridFullStateNode"), cells, static (entry, state) => XMLUtils.setNodeAttributeByte(entry, StateName, state));

        // States that no longer have any cells keep their old position in the sort order.
        byte order = 0;
        foreach (var state in cells.Keys)
            fullstate_order_dic[state] = order++;
        var orders = data_node.AddChild("GridStateOrderNode");
        foreach (var (state, position) in fullstate_order_dic)
        {
            var entry = orders.AddChild(EntryName);
            XMLUtils.setNodeAttributeByte(entry, OrderKeyName, state);
            XMLUtils.setNodeAttributeByte(entry, OrderValueName, position);
        }

        WriteCitiesXml(data_node);
    }

    /// <summary>Adds the cities of the file. Existing cities that aren't in the file are kept.</summary>
    private void ReadCitiesXml(XmlElement data_node)
    {
        grid_rc_npccity_dic = [];
        npccity_owns_dic = [];
        foreach (var entry in data_node.ItemsOf("GridNPCCityNode"))
            AddCity(GridNpcCityData.CreateByXml(entry));
    }

    private void AddCity(GridNpcCityData city)
    {
        grid_npccity_dic[city.cfg_id] = city;
        grid_rc_npccity_dic.GetOrAdd(GridSceneDefine.CalcObjRC(city.rc_index))[city.rc_index] = city.cfg_id;
        AddOwns(city, city.cfg_id);
        if (city.use_template)
            AddToRange(city);
    }

    private void WriteCitiesXml(XmlElement data_node)
    {
        var section = data_node.AddChild("GridNPCCityNode");
        foreach (var city in grid_npccity_dic.Values)
            city.writeToXML(section.AddChild(EntryName));
    }

    private void ReadRenderXml(XmlElement data_node)
    {
        scene_id = XMLUtils.getNodeAttributeInt(data_node, SceneIdName, 0);
        SetSize(ReadSize(data_node));
        render_random = XMLUtils.getNodeAttributeInt(data_node, RandomName, 0);
        camera_data = GridSceneCameraData.CreateByXml(data_node);

        rc_render_default_arr = ReadDefaults(data_node, GroundDefaultsName, RenderBlocks);
        grid_render_dic = new SparseGrid<int>();
        foreach (var entry in data_node.ItemsOf("GridRenderZip"))
        {
            var ground = GridLayerData.CreateByUZipCode((uint)XMLUtils.getNodeAttributeULong(entry, GroundName, 0)).Index;
            foreach (var index in ReadCells(entry))
                grid_render_dic[index] = ground;
        }

        ReadObjectsXml(data_node);
        ReadDetailsXml(data_node);
        ReadRoadsXml(data_node);
        ReadRiversXml(data_node);
        ReadCliffsXml(data_node);
        set_all_start_list();
    }

    /// <summary>
    /// The XML file stores the camera and objects with fewer digits. The map adopts the rounded values so that the binary file will contain
    /// the same values.
    /// </summary>
    private void WriteRenderXml(XmlElement data_node)
    {
        XMLUtils.setNodeAttributeInt(data_node, SceneIdName, scene_id);
        XMLUtils.setNodeAttributeInt(data_node, WidthName, scene_size);
        XMLUtils.setNodeAttributeInt(data_node, HeightName, scene_size);
        XMLUtils.setNodeAttributeInt(data_node, RandomName, render_random);
        camera_data.writeToXML(data_node);
        camera_data = GridSceneCameraData.CreateByXml(data_node);

        GenRCRenderDefalutArr();
        XMLUtils.setNodeAttributeByteList(data_node, GroundDefaultsName, rc_render_default_arr);
        var squares = new Dictionary<int, List<int>>();
        for (var row = 0; row < scene_size; row++)
        {
            for (var col = 0; col < scene_size; col++)
                squares.GetOrAdd(GetRenderData(row, col).Index).Add(GridSceneDefine.GetDataIDByRC(row, col));
        }

        WriteGroups(data_node.AddChild("GridRenderZip"), squares, static (entry, ground) =>
            XMLUtils.setNodeAttributeULong(entry, GroundName, GridLayerData.FromIndex(ground).genUZipCode()));

        WriteObjectsXml(data_node);
        WriteDetailsXml(data_node);
        WriteRoadsXml(data_node);
        WriteRiversXml(data_node);
        WriteCliffsXml(data_node);
    }

    private void ReadResourcesXml(XmlElement data_node)
    {
        grid_res_dic = [];
        if (data_node[PointsSection] is { } section)
            version_str = XMLUtils.getNodeAttributeStr(section, VersionName, "");
        foreach (var entry in data_node.ItemsOf(PointsSection))
        {
            var points = grid_res_dic.GetOrAdd(XMLUtils.getNodeAttributeByte(entry, PointsStateName, 0));
            foreach (var kind in entry.ChildNodes.OfType<XmlElement>())
            {
                var info = DecodePoint(XMLUtils.getNodeAttributeInt(kind, KindName, 0));
                foreach (var index in ReadCells(kind))
                    points[index] = info;
            }
        }

        grid_build_dic = [];
        foreach (var entry in data_node.ItemsOf("GridBuildNode"))
            grid_build_dic[ReadIndex(entry)] = GridBuildInfo.CreateByXml(entry);
        _buildingCount = grid_build_dic.Count;
        InvalidateItems();
    }

    private void WriteResourcesXml(XmlElement data_node, bool new_ver_time)
    {
        if (new_ver_time || string.IsNullOrEmpty(version_str))
            version_str = Engine.Current.Clock.LocalNow.ToString("MMddHHmm");
        var section = data_node.AddChild(PointsSection);
        XMLUtils.setNodeAttributeStr(section, VersionName, version_str);
        foreach (var (state, points) in grid_res_dic)
        {
            var entry = section.AddChild("StateResNode");
            XMLUtils.setNodeAttributeByte(entry, PointsStateName, state);
            WriteGroups(entry, GroupCells(points), static (node, kind) => XMLUtils.setNodeAttributeInt(node, KindName, kind), "TypeLvNode");
        }

        GameConsole.Error($"客户端资源数量 {grid_res_dic.Values.Sum(static points => points.Count)}");

        var builds = data_node.AddChild("GridBuildNode");
        foreach (var (index, build) in grid_build_dic)
        {
            var entry = builds.AddChild("BuildInfo");
            XMLUtils.setNodeAttributeInt(entry, IndexName, index);
            build.writeToXML(entry);
        }

        GameConsole.Error($"客户端建筑数量 {grid_build_dic.Count}");
    }
}
