using System.Xml;
using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

// Reads and writes the XML files of a map, which have the same parts as its binary files. Cells with the same content share an element that
// lists their RC indices. Reading also fills the map editor's tables by RC index.
public sealed partial class GridSceneData
{
    private const string EntryElement = "DataInfo";
    private const string CellsAttribute = "编号段";
    private const string StateDefaultsAttribute = "州郡块信息";
    private const string StateAttribute = "州郡归属";
    private const string OrderKeyAttribute = "Key";
    private const string OrderValueAttribute = "Value";
    private const string SceneIdAttribute = "场景编号";
    private const string WidthAttribute = "GRID_W";
    private const string HeightAttribute = "GRID_H";
    private const string RandomSeedAttribute = "随机种子";
    private const string GroundDefaultsAttribute = "默认块信息";
    private const string GroundAttribute = "渲染图层";
    private const int DefaultMapSize = 100;
    private const string ResourcePointsElement = "GridResNode";
    private const string VersionAttribute = "版本";
    private const string ResourceStateAttribute = "州归属";
    private const string TypeAndLevelAttribute = "type_lv";

    /// <param name="data_node">The root element of the file.</param>
    /// <param name="data_type">0 for the visible part, 1 for states and cities, 2 for resource points and buildings.</param>
    public void readFromXML(XmlElement data_node, int data_type)
    {
        switch (data_type)
        {
            case GridSceneDataMgr.RenderPart:
                ReadRenderPartXml(data_node);
                break;
            case GridSceneDataMgr.LogicPart:
                ReadLogicPartXml(data_node);
                break;
            case GridSceneDataMgr.ResourcePart:
                ReadResourcePartXml(data_node);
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
                WriteRenderPartXml(data_node);
                break;
            case GridSceneDataMgr.LogicPart:
                WriteLogicPartXml(data_node);
                break;
            case GridSceneDataMgr.ResourcePart:
                WriteResourcePartXml(data_node, new_ver_time);
                break;
        }
    }

    /// <summary>Returns the side length of a map, in cells. The value isn't validated.</summary>
    internal static int ReadSize(XmlElement root) => XMLUtils.getNodeAttributeInt(root, HeightAttribute, DefaultMapSize);

    private static byte[] ReadBlockDefaults(XmlElement root, string attributeName, int blocksPerSide) =>
        XMLUtils.getNodeAttributeByteList(root, attributeName, blocksPerSide * blocksPerSide) ?? new byte[blocksPerSide * blocksPerSide];

    private static int[] ReadCells(XmlElement entry) => XMLUtils.getNodeAttributeIntList(entry, CellsAttribute) ?? [];

    /// <summary>Writes an element for each group of cells with the same content, in the order of the dictionary.</summary>
    private static void WriteCellGroups<T>(
        XmlElement section, Dictionary<T, List<int>> cellsByContent, Action<XmlElement, T> writeContent, string elementName = EntryElement)
        where T : notnull
    {
        foreach (var (shared, cells) in cellsByContent)
        {
            var entry = section.AddChild(elementName);
            writeContent(entry, shared);
            XMLUtils.setNodeAttributeIntList(entry, CellsAttribute, [.. cells]);
        }
    }

    private void ReadLogicPartXml(XmlElement root)
    {
        rc_fullstate_default_arr = ReadBlockDefaults(root, StateDefaultsAttribute, LogicBlocksPerSide);
        fullstate_order_dic = [];
        foreach (var entry in root.ItemsOf("GridStateOrderNode"))
            fullstate_order_dic[XMLUtils.getNodeAttributeByte(entry, OrderKeyAttribute, 0)] =
                XMLUtils.getNodeAttributeByte(entry, OrderValueAttribute, 0);

        grid_fullstate_dic = new SparseGrid<byte>();
        foreach (var entry in root.ItemsOf("GridFullStateNode"))
        {
            var state = XMLUtils.getNodeAttributeByte(entry, StateAttribute, 0);
            foreach (var index in ReadCells(entry))
                grid_fullstate_dic[index] = state;
        }

        ReadCitiesXml(root);
    }

    private void WriteLogicPartXml(XmlElement root)
    {
        GenRCSubStateDefalutArr();
        XMLUtils.setNodeAttributeByteList(root, StateDefaultsAttribute, rc_fullstate_default_arr);
        var cells = GroupCellsByState();
        WriteCellGroups(root.AddChild("GridFullStateNode"), cells,
            static (entry, state) => XMLUtils.setNodeAttributeByte(entry, StateAttribute, state));

        // States that no longer have any cells keep their old position in the sort order.
        byte order = 0;
        foreach (var state in cells.Keys)
            fullstate_order_dic[state] = order++;
        var orders = root.AddChild("GridStateOrderNode");
        foreach (var (state, position) in fullstate_order_dic)
        {
            var entry = orders.AddChild(EntryElement);
            XMLUtils.setNodeAttributeByte(entry, OrderKeyAttribute, state);
            XMLUtils.setNodeAttributeByte(entry, OrderValueAttribute, position);
        }

        WriteCitiesXml(root);
    }

    /// <summary>Adds the cities of the file. Existing cities that aren't in the file are kept.</summary>
    private void ReadCitiesXml(XmlElement root)
    {
        grid_rc_npccity_dic = [];
        npccity_owns_dic = [];
        foreach (var entry in root.ItemsOf("GridNPCCityNode"))
            AddCity(GridNpcCityData.CreateByXml(entry));
    }

    private void AddCity(GridNpcCityData city)
    {
        grid_npccity_dic[city.cfg_id] = city;
        grid_rc_npccity_dic.GetOrAdd(GridSceneDefine.CalcObjRC(city.rc_index))[city.rc_index] = city.cfg_id;
        AddOwns(city, city.cfg_id);
        if (city.use_template)
            AddToBlocksInRange(city);
    }

    private void WriteCitiesXml(XmlElement root)
    {
        var section = root.AddChild("GridNPCCityNode");
        foreach (var city in grid_npccity_dic.Values)
            city.writeToXML(section.AddChild(EntryElement));
    }

    private void ReadRenderPartXml(XmlElement root)
    {
        scene_id = XMLUtils.getNodeAttributeInt(root, SceneIdAttribute, 0);
        SetSize(ReadSize(root));
        render_random = XMLUtils.getNodeAttributeInt(root, RandomSeedAttribute, 0);
        camera_data = GridSceneCameraData.CreateByXml(root);

        rc_render_default_arr = ReadBlockDefaults(root, GroundDefaultsAttribute, RenderBlocksPerSide);
        grid_render_dic = new SparseGrid<int>();
        foreach (var entry in root.ItemsOf("GridRenderZip"))
        {
            var ground = GridLayerData.CreateByUZipCode((uint)XMLUtils.getNodeAttributeULong(entry, GroundAttribute, 0)).InstanceIndex;
            foreach (var index in ReadCells(entry))
                grid_render_dic[index] = ground;
        }

        ReadObjectsXml(root);
        ReadDetailsXml(root);
        ReadRoadsXml(root);
        ReadRiversXml(root);
        ReadCliffsXml(root);
        set_all_start_list();
    }

    /// <summary>
    /// The XML file stores the camera and objects with fewer digits. The map adopts the rounded values so that the binary file will contain
    /// the same values.
    /// </summary>
    private void WriteRenderPartXml(XmlElement root)
    {
        XMLUtils.setNodeAttributeInt(root, SceneIdAttribute, scene_id);
        XMLUtils.setNodeAttributeInt(root, WidthAttribute, scene_size);
        XMLUtils.setNodeAttributeInt(root, HeightAttribute, scene_size);
        XMLUtils.setNodeAttributeInt(root, RandomSeedAttribute, render_random);
        camera_data.writeToXML(root);
        camera_data = GridSceneCameraData.CreateByXml(root);

        GenRCRenderDefalutArr();
        XMLUtils.setNodeAttributeByteList(root, GroundDefaultsAttribute, rc_render_default_arr);
        var squares = new Dictionary<int, List<int>>();
        for (var row = 0; row < scene_size; row++)
        {
            for (var col = 0; col < scene_size; col++)
                squares.GetOrAdd(GetRenderData(row, col).InstanceIndex).Add(GridSceneDefine.GetDataIDByRC(row, col));
        }

        WriteCellGroups(root.AddChild("GridRenderZip"), squares, static (entry, ground) =>
            XMLUtils.setNodeAttributeULong(entry, GroundAttribute, GridLayerData.FromIndex(ground).genUZipCode()));

        WriteObjectsXml(root);
        WriteDetailsXml(root);
        WriteRoadsXml(root);
        WriteRiversXml(root);
        WriteCliffsXml(root);
    }

    private void ReadResourcePartXml(XmlElement root)
    {
        grid_res_dic = [];
        if (root[ResourcePointsElement] is { } section)
            version_str = XMLUtils.getNodeAttributeStr(section, VersionAttribute, "");
        foreach (var entry in root.ItemsOf(ResourcePointsElement))
        {
            var points = grid_res_dic.GetOrAdd(XMLUtils.getNodeAttributeByte(entry, ResourceStateAttribute, 0));
            foreach (var kind in entry.ChildNodes.OfType<XmlElement>())
            {
                var info = DecodeResourcePoint(XMLUtils.getNodeAttributeInt(kind, TypeAndLevelAttribute, 0));
                foreach (var index in ReadCells(kind))
                    points[index] = info;
            }
        }

        grid_build_dic = [];
        foreach (var entry in root.ItemsOf("GridBuildNode"))
            grid_build_dic[ReadRcIndex(entry)] = GridBuildInfo.CreateByXml(entry);
        _buildingCount = grid_build_dic.Count;
        InvalidateEditorItems();
    }

    private void WriteResourcePartXml(XmlElement root, bool updateVersion)
    {
        if (updateVersion || string.IsNullOrEmpty(version_str))
            version_str = Engine.Current.Clock.LocalNow.ToString("MMddHHmm");
        var section = root.AddChild(ResourcePointsElement);
        XMLUtils.setNodeAttributeStr(section, VersionAttribute, version_str);
        foreach (var (state, points) in grid_res_dic)
        {
            var entry = section.AddChild("StateResNode");
            XMLUtils.setNodeAttributeByte(entry, ResourceStateAttribute, state);
            WriteCellGroups(entry, GroupByTypeAndLevel(points),
                static (node, kind) => XMLUtils.setNodeAttributeInt(node, TypeAndLevelAttribute, kind), "TypeLvNode");
        }

        GameConsole.Error($"客户端资源数量 {grid_res_dic.Values.Sum(static points => points.Count)}");

        var builds = root.AddChild("GridBuildNode");
        foreach (var (index, build) in grid_build_dic)
        {
            var entry = builds.AddChild("BuildInfo");
            XMLUtils.setNodeAttributeInt(entry, RcIndexAttribute, index);
            build.writeToXML(entry);
        }

        GameConsole.Error($"客户端建筑数量 {grid_build_dic.Count}");
    }
}
