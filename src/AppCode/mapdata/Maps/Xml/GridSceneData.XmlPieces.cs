using System.Xml;
using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

// Reads and writes objects, decorations, roads, shores and cliffs in the editor's XML format. In older files, roads and shores have an
// element for each cell.
public sealed partial class GridSceneData
{
    private const string IndexName = "rc_index";
    private const string RoadCodeName = "道路标识";
    private const string RiverCodeName = "河岸标识";

    /// <summary>Returns the shared road tile for a code. Logs an error and returns an empty tile if the code is invalid.</summary>
    public static GridRoadData GetRoadByZipCode(string zip_code)
    {
        PieceCode.TryParse(zip_code, out var code);
        return GridRoadData.GetShared(code);
    }

    public static GridRiverData GetRiverByZipCode(string zip_code)
    {
        var river = new GridRiverData();
        river.SetByZipCode(zip_code);
        return river;
    }

    /// <summary>Reads a part of a smaller map. The visible part has to be read first, because it sets the size of this map.</summary>
    /// <param name="delta_size">The number of cells to add on each side. It must be a multiple of 10, because road tiles are combined
    /// within blocks.</param>
    public void readFromXML_DeltaSize(XmlElement data_node, int data_type, int delta_size)
    {
        var source = new GridSceneData();
        if (data_type != 0)
            source.SetSize(scene_size - 2 * delta_size);
        source.readFromXML(data_node, data_type);
        switch (data_type)
        {
            case 0:
                CopyRender(source, delta_size);
                break;
            case 1:
                CopyLogic(source, delta_size);
                break;
            case 2:
                CopyResources(source, delta_size);
                break;
        }
    }

    private void ReadObjectsXml(XmlElement data_node)
    {
        grid_rcobj_dic = [];
        grid_obj_dic = [];
        foreach (var entry in data_node.ItemsOf("GridObjNode"))
        {
            var item = GridObjData.CreateByXml(entry);
            item.obj_uid = _obj_uid_helper.GetUniqueID();
            grid_obj_dic[item.obj_uid] = item;
            grid_rcobj_dic.GetOrAdd(item.CalcObjRC()).Add(item);
        }
    }

    private void WriteObjectsXml(XmlElement data_node)
    {
        var section = data_node.AddChild("GridObjNode");
        foreach (var (uid, item) in SortByKey(grid_obj_dic))
        {
            var entry = section.AddChild(EntryName);
            item.writeToXML(entry);
            ResetGridObj(uid, GridObjData.CreateByXml(entry));
        }
    }

    private void ReadDetailsXml(XmlElement data_node)
    {
        grid_rcdetail_dic = [];
        foreach (var entry in data_node.ItemsOf("GridDetailNode"))
        {
            var item = GridDetailData.CreateByXml(entry);
            grid_rcdetail_dic.GetOrAdd(item.CalcObjRC()).Add(item);
        }
    }

    private void WriteDetailsXml(XmlElement data_node)
    {
        var section = data_node.AddChild("GridDetailNode");
        foreach (var item in grid_rcdetail_dic.Values.SelectMany(static items => items))
            item.writeToXML(section.AddChild(EntryName));
    }

    /// <summary>Each cell gets its own instance, because edits modify it.</summary>
    private void ReadRoadsXml(XmlElement data_node)
    {
        grid_rcroad_dic = [];
        grid_road_dic = [];
        foreach (var entry in data_node.ItemsOf("GridRoadNode"))
            AddCell(grid_road_dic, grid_rcroad_dic, ReadIndex(entry), GridRoadData.CreateByXml(entry));

        foreach (var entry in data_node.ItemsOf("GridRoadNodeZip"))
        {
            var code = XMLUtils.getNodeAttributeStr(entry, RoadCodeName, "");
            foreach (var index in ReadCells(entry))
            {
                var road = new GridRoadData();
                road.SetByZipCode(code);
                AddCell(grid_road_dic, grid_rcroad_dic, index, road);
            }
        }
    }

    private void WriteRoadsXml(XmlElement data_node)
    {
        var cells = new Dictionary<string, List<int>>();
        foreach (var (index, road) in grid_road_dic)
            cells.GetOrAdd(road.GenZipCode()).Add(index);
        WriteGroups(data_node.AddChild("GridRoadNodeZip"), cells, static (entry, code) => XMLUtils.setNodeAttributeStr(entry, RoadCodeName, code));
    }

    private void ReadRiversXml(XmlElement data_node)
    {
        grid_rcriver_dic = [];
        grid_river_dic = [];
        foreach (var entry in data_node.ItemsOf("GridRiverNode"))
            AddCell(grid_river_dic, grid_rcriver_dic, ReadIndex(entry), GridRiverData.CreateByXml(entry));

        foreach (var entry in data_node.ItemsOf("GridRiverNodeZip"))
        {
            var river = GetRiverByZipCode(XMLUtils.getNodeAttributeStr(entry, RiverCodeName, ""));
            foreach (var index in ReadCells(entry))
                AddCell(grid_river_dic, grid_rcriver_dic, index, river);
        }
    }

    private void WriteRiversXml(XmlElement data_node)
    {
        var cells = new Dictionary<string, List<int>>();
        foreach (var (index, river) in grid_river_dic)
            cells.GetOrAdd(river.GenZipCode()).Add(index);
        WriteGroups(data_node.AddChild("GridRiverNodeZip"), cells, static (entry, code) => XMLUtils.setNodeAttributeStr(entry, RiverCodeName, code));
    }

    private void ReadCliffsXml(XmlElement data_node)
    {
        grid_rccliff_dic = [];
        grid_cliff_dic = [];
        foreach (var entry in data_node.ItemsOf("GridCliffNode"))
            AddCell(grid_cliff_dic, grid_rccliff_dic, ReadIndex(entry), GridCliffData.CreateByXml(entry));
    }

    private void WriteCliffsXml(XmlElement data_node)
    {
        var section = data_node.AddChild("GridCliffNode");
        foreach (var (index, cliff) in grid_cliff_dic)
        {
            var entry = section.AddChild(EntryName);
            XMLUtils.setNodeAttributeInt(entry, IndexName, index);
            cliff.writeToXML(entry);
        }
    }

    private static int ReadIndex(XmlElement entry) => XMLUtils.getNodeAttributeInt(entry, IndexName, 0);

    /// <summary>The border isn't copied, because it would hide the new cells.</summary>
    private void CopyRender(GridSceneData source, int delta)
    {
        SetSize(source.scene_size + 2 * delta);
        (scene_id, render_random, camera_data) = (source.scene_id, source.render_random, source.camera_data);
        (r_limit_arr, c_limit_arr, grid_rcedge_dic) = (null, null, []);
        all_start_list = source.all_start_list;

        rc_render_default_arr = new byte[RenderBlocks * RenderBlocks];
        grid_render_dic = new SparseGrid<int>();
        for (var row = 0; row < source.scene_size; row++)
        {
            for (var col = 0; col < source.scene_size; col++)
                SetRenderData(row + delta, col + delta, source.GetRenderData(row, col));
        }

        (grid_obj_dic, grid_rcobj_dic, grid_rcdetail_dic) = ([], [], []);
        var offset = new Vector3(delta, 0, delta) * GridSceneDefine.GRID_SIZE;
        foreach (var item in source.grid_obj_dic.Values)
            AddGridObj(item.pos + offset, item.path_type, item.sub_type);

        var step = GridSceneDefine.GetDataIDByRC(delta, delta);
        foreach (var item in source.grid_rcdetail_dic.Values.SelectMany(static items => items))
            AddDetailObj(item.rc_index + step, item.detail_type, item.scale_fix, item.rot_fix, item.x_delta, item.y_delta);

        CopyCells(source.grid_road_dic, step, grid_road_dic = [], grid_rcroad_dic = []);
        CopyCells(source.grid_river_dic, step, grid_river_dic = [], grid_rcriver_dic = []);
        CopyCells(source.grid_cliff_dic, step, grid_cliff_dic = [], grid_rccliff_dic = []);
    }

    private void CopyLogic(GridSceneData source, int delta)
    {
        fullstate_order_dic = source.fullstate_order_dic;
        rc_fullstate_default_arr = new byte[LogicBlocks * LogicBlocks];
        grid_fullstate_dic = new SparseGrid<byte>();
        for (var row = 0; row < source.scene_size; row++)
        {
            for (var col = 0; col < source.scene_size; col++)
                grid_fullstate_dic[GridSceneDefine.GetDataIDByRC(row + delta, col + delta)] = source.GetFullStateByRC(row, col);
        }

        (grid_rc_npccity_dic, npccity_owns_dic) = ([], []);
        foreach (var city in source.grid_npccity_dic.Values)
        {
            city.Shift(GridSceneDefine.GetDataIDByRC(delta, delta));
            AddCity(city);
        }
    }

    private void CopyResources(GridSceneData source, int delta)
    {
        var step = GridSceneDefine.GetDataIDByRC(delta, delta);
        version_str = source.version_str;
        grid_res_dic = source.grid_res_dic.ToDictionary(static state => state.Key, state => Shift(state.Value, step));
        grid_build_dic = Shift(source.grid_build_dic, step);
        _buildingCount = grid_build_dic.Count;
        InvalidateItems();
    }

    private static void CopyCells<T>(
        Dictionary<int, T> from, int step, Dictionary<int, T> cells, Dictionary<int, Dictionary<int, T>> blocks)
    {
        foreach (var (index, item) in from)
            AddCell(cells, blocks, index + step, item);
    }

    private static Dictionary<int, T> Shift<T>(Dictionary<int, T> cells, int step) =>
        cells.ToDictionary(cell => cell.Key + step, static cell => cell.Value);
}
