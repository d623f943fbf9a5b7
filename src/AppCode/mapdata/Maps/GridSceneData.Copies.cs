using System.Xml;

namespace GameEngine.SceneNS;

// Creates enlarged copies of maps. New cells are added on all sides, so everything on the map moves by the same number of rows and columns,
// and all RC indices grow by the same amount.
public sealed partial class GridSceneData
{
    /// <summary>Reads a part of a smaller map. The visible part has to be read first, because it sets the size of this map.</summary>
    /// <param name="delta_size">The number of cells to add on each side. It must be a multiple of 10, because road tiles are combined
    /// within blocks.</param>
    public void readFromXML_DeltaSize(XmlElement data_node, int data_type, int delta_size)
    {
        var source = new GridSceneData();
        if (data_type != GridSceneDataMgr.RenderPart)
            source.SetSize(scene_size - 2 * delta_size);
        source.readFromXML(data_node, data_type);
        switch (data_type)
        {
            case GridSceneDataMgr.RenderPart:
                CopyRenderPart(source, delta_size);
                break;
            case GridSceneDataMgr.LogicPart:
                CopyLogicPart(source, delta_size);
                break;
            case GridSceneDataMgr.ResourcePart:
                CopyResourcePart(source, delta_size);
                break;
        }
    }

    /// <summary>The border isn't copied, because it would hide the new cells.</summary>
    private void CopyRenderPart(GridSceneData source, int margin)
    {
        SetSize(source.scene_size + 2 * margin);
        (scene_id, render_random, camera_data) = (source.scene_id, source.render_random, source.camera_data);
        (r_limit_arr, c_limit_arr, grid_rcedge_dic) = (null, null, []);
        all_start_list = source.all_start_list;

        rc_render_default_arr = new byte[RenderBlocksPerSide * RenderBlocksPerSide];
        grid_render_dic = new SparseGrid<int>();
        for (var row = 0; row < source.scene_size; row++)
        {
            for (var col = 0; col < source.scene_size; col++)
                SetRenderData(row + margin, col + margin, source.GetRenderData(row, col));
        }

        (grid_obj_dic, grid_rcobj_dic, grid_rcdetail_dic) = ([], [], []);
        var worldOffset = new Vector3(margin, 0, margin) * GridSceneDefine.GRID_SIZE;
        foreach (var item in source.grid_obj_dic.Values)
            AddGridObj(item.pos + worldOffset, item.path_type, item.sub_type);

        var offset = GridSceneDefine.GetDataIDByRC(margin, margin);
        foreach (var item in source.grid_rcdetail_dic.Values.SelectMany(static items => items))
            AddDetailObj(item.rc_index + offset, item.detail_type, item.scale_fix, item.rot_fix, item.x_delta, item.y_delta);

        CopyCellItems(source.grid_road_dic, offset, grid_road_dic = [], grid_rcroad_dic = []);
        CopyCellItems(source.grid_river_dic, offset, grid_river_dic = [], grid_rcriver_dic = []);
        CopyCellItems(source.grid_cliff_dic, offset, grid_cliff_dic = [], grid_rccliff_dic = []);
    }

    private void CopyLogicPart(GridSceneData source, int margin)
    {
        fullstate_order_dic = source.fullstate_order_dic;
        rc_fullstate_default_arr = new byte[LogicBlocksPerSide * LogicBlocksPerSide];
        grid_fullstate_dic = new SparseGrid<byte>();
        for (var row = 0; row < source.scene_size; row++)
        {
            for (var col = 0; col < source.scene_size; col++)
                grid_fullstate_dic[GridSceneDefine.GetDataIDByRC(row + margin, col + margin)] = source.GetFullStateByRC(row, col);
        }

        (grid_rc_npccity_dic, npccity_owns_dic) = ([], []);
        foreach (var city in source.grid_npccity_dic.Values)
        {
            city.ShiftRcIndices(GridSceneDefine.GetDataIDByRC(margin, margin));
            AddCity(city);
        }
    }

    private void CopyResourcePart(GridSceneData source, int margin)
    {
        var offset = GridSceneDefine.GetDataIDByRC(margin, margin);
        version_str = source.version_str;
        grid_res_dic = source.grid_res_dic.ToDictionary(static state => state.Key, state => ShiftKeys(state.Value, offset));
        grid_build_dic = ShiftKeys(source.grid_build_dic, offset);
        _buildingCount = grid_build_dic.Count;
        InvalidateEditorItems();
    }

    private static void CopyCellItems<T>(
        Dictionary<int, T> source, int indexOffset, Dictionary<int, T> itemsByCell, Dictionary<int, Dictionary<int, T>> itemsByBlock)
    {
        foreach (var (index, item) in source)
            AddCellItem(itemsByCell, itemsByBlock, index + indexOffset, item);
    }

    private static Dictionary<int, T> ShiftKeys<T>(Dictionary<int, T> cells, int offset) =>
        cells.ToDictionary(cell => cell.Key + offset, static cell => cell.Value);
}
