using GameEngine.GameData;

namespace GameEngine.SceneNS;

// Queries for single cells. Also reads and writes the two binary files with states and cities, and with resource points.
public sealed partial class GridSceneData
{
    private const int FirstVersionWithBuildings = 2;

    /// <summary>Files store the type and level of a resource point as one number: type * 100 + level.</summary>
    private const int ResourceTypeFactor = 100;

    /// <summary>Returns the state of a cell as state * 16 + sub-state; 0 for cells outside the map.</summary>
    public byte GetFullStateByRC(int row, int col)
    {
        if (!IsInsideMap(row, col))
            return 0;
        return grid_fullstate_dic.TryGetValue(row, col, out var value) ? value : GetDefaultFullState(row, col);
    }

    /// <summary>Returns the default state of the block that contains a cell.</summary>
    public byte GetDefaultFullState(int row, int col) =>
        rc_fullstate_default_arr[ToBlockPosition(row, logic_r_cnt, LogicBlocksPerSide) * LogicBlocksPerSide
            + ToBlockPosition(col, logic_c_cnt, LogicBlocksPerSide)];

    /// <summary>Gets the state and sub-state of a cell. Both are 0 outside the map. Armies can't enter cells in state 0.</summary>
    public void GetSubStateByRC(int row, int col, out byte state, out byte sub_state)
    {
        var full = logic_r_cnt == 0 || logic_c_cnt == 0 ? (byte)0 : GetFullStateByRC(row, col);
        state = (byte)(full >> 4);
        sub_state = (byte)(full & 15);
    }

    /// <summary>Returns the default terrain type of the block that contains a square; 0 for squares outside the map.</summary>
    public byte GetDefaultRenderLayer(int row, int col) => IsInsideMap(row, col)
        ? rc_render_default_arr[ToBlockPosition(row, render_r_cnt, RenderBlocksPerSide) * RenderBlocksPerSide
            + ToBlockPosition(col, render_c_cnt, RenderBlocksPerSide)]
        : (byte)0;

    /// <summary>Returns the terrain of a square. Squares outside the map have the default terrain of type 0.</summary>
    public GridLayerData GetRenderData(int row, int col) => grid_render_dic.TryGetValue(row, col, out var index)
        ? GridLayerData.FromIndex(index)
        : GridLayerData.CreateByDefault(GetDefaultRenderLayer(row, col));

    /// <summary>Sets the terrain of a square.</summary>
    public void SetRenderData(int row, int col, GridLayerData layer) =>
        grid_render_dic[GridSceneDefine.GetDataIDByRC(row, col)] = layer.InstanceIndex;

    /// <summary>Whether a cell has a resource point.</summary>
    /// <param name="info">RC index, type (starting at 1) and level; all zeros if there is no resource point.</param>
    public bool GetResInfoByRC(int row, int col, out Vector3 info)
    {
        info = Vector3.Zero;
        GetSubStateByRC(row, col, out var state, out _);
        var index = GridSceneDefine.GetDataIDByRC(row, col);
        if (state == 0 || !grid_res_dic.TryGetValue(state, out var points) || !points.TryGetValue(index, out var point))
            return false;

        info = new Vector3(index, point.sub_type + 1, point.level);
        return true;
    }

    public int GetGridBuildCnt() => _buildingCount;

    /// <summary>Returns the RC index, type (starting at 1), level and owner of each building. Empty for maps from binary files.</summary>
    public Vector4[] GetGridBuildList() =>
        [.. grid_build_dic.Select(static build => new Vector4(build.Key, build.Value.sub_type + 1, build.Value.level, build.Value.owner_guild))];

    public GridNpcCityData? GetNpcCityData(int cfg_id) => grid_npccity_dic.GetValueOrDefault(cfg_id);

    /// <summary>Whether any city uses a template.</summary>
    public bool CheckUseNewFormat() => grid_npccity_dic.Values.Any(static city => city.use_template);

    public void ClearResData()
    {
        grid_res_dic = [];
        InvalidateEditorItems();
    }

    private void ReadLogicPart(DataReader reader)
    {
        rc_fullstate_default_arr = ReadBlockDefaults(reader, LogicBlocksPerSide);
        fullstate_order_dic = [];
        for (var left = reader.ReadCount(2); left > 0; left--)
        {
            var state = reader.ReadByte();
            fullstate_order_dic[state] = reader.ReadByte();
        }

        reader.ReadInt32();     // total number of cells
        grid_fullstate_dic = new SparseGrid<byte>();
        for (var left = reader.ReadCount(5); left > 0; left--)
        {
            var state = reader.ReadByte();
            for (var cells = reader.ReadCount(RcIndexByteCount); cells > 0; cells--)
                grid_fullstate_dic[reader.ReadInt32()] = state;
        }

        ReadCities(reader);
    }

    private void WriteLogicPart(BinaryWriter writer)
    {
        WriteBlockDefaults(writer, rc_fullstate_default_arr);
        writer.WriteList(fullstate_order_dic, static (to, order) =>
        {
            to.Write(order.Key);
            to.Write(order.Value);
        });

        var groups = GroupCellsByState();
        writer.Write(groups.Values.Sum(static cells => cells.Count));
        writer.WriteList(groups, static (to, group) =>
        {
            to.Write(group.Key);
            WriteIndices(to, group.Value);
        });
        WriteCities(writer);
    }

    /// <summary>Groups the cells whose state differs from their block's default, by state.</summary>
    private Dictionary<byte, List<int>> GroupCellsByState()
    {
        var groups = new Dictionary<byte, List<int>>();
        for (var row = 0; row < scene_size; row++)
        {
            for (var col = 0; col < scene_size; col++)
            {
                var state = GetFullStateByRC(row, col);
                if (state != GetDefaultFullState(row, col))
                    groups.GetOrAdd(state).Add(GridSceneDefine.GetDataIDByRC(row, col));
            }
        }

        return groups;
    }

    private static void WriteIndices(BinaryWriter writer, List<int> indices) =>
        writer.WriteList(indices, static (to, index) => to.Write(index));

    /// <summary>Unlike in other lists, the city's ID comes before its cell.</summary>
    private void ReadCities(DataReader reader)
    {
        var cities = ReadBlockLists(reader, 8, static from => (Id: from.ReadInt32(), Cell: from.ReadInt32()));
        grid_rc_npccity_dic = [];
        foreach (var (key, block) in cities)
        {
            var cells = new Dictionary<int, int>(block.Count);
            foreach (var (id, cell) in block)
                cells[cell] = id;
            grid_rc_npccity_dic.Add(key, cells);
        }
    }

    private void WriteCities(BinaryWriter writer) => writer.WriteList(GetNonEmptyBlocks(grid_rc_npccity_dic), static (to, block) =>
    {
        to.Write(block.Key);
        to.WriteList(SortByKey(block.Value), static (to, city) =>
        {
            to.Write(city.Value);
            to.Write(city.Key);
        });
    });

    private bool IsInsideMap(int row, int col) => (uint)row < (uint)scene_size && (uint)col < (uint)scene_size;

    /// <summary>
    /// Returns the row or column of the block that contains a row or column of the map. Rows and columns beyond the last whole block belong
    /// to the last block.
    /// </summary>
    private static int ToBlockPosition(int cellPosition, int cellsPerBlock, int blockCount) =>
        cellsPerBlock == 0 ? 0 : Math.Clamp(cellPosition / cellsPerBlock, 0, blockCount - 1);

    private void ReadResourcePart(DataReader reader, int version)
    {
        version_str = reader.ReadString();
        grid_res_dic = [];
        var states = reader.ReadCount(9);
        if (states == 0)
            version_str = "";
        for (; states > 0; states--)
        {
            var state = reader.ReadByte();
            reader.ReadInt32();     // total number of cells
            var points = new Dictionary<int, GridResInfo>();
            for (var groups = reader.ReadCount(MinSectionByteCount); groups > 0; groups--)
            {
                var info = DecodeResourcePoint(reader.ReadInt32());
                for (var cells = reader.ReadCount(RcIndexByteCount); cells > 0; cells--)
                    points[reader.ReadInt32()] = info;
            }

            grid_res_dic[state] = points;
        }

        if (version >= FirstVersionWithBuildings)
            _buildingCount = reader.ReadInt32();
        InvalidateEditorItems();
    }

    private void WriteResourcePart(BinaryWriter writer)
    {
        writer.WriteText(version_str);
        writer.WriteList(grid_res_dic, static (to, state) =>
        {
            to.Write(state.Key);
            to.Write(state.Value.Count);
            to.WriteList(GroupByTypeAndLevel(state.Value), static (to, group) =>
            {
                to.Write(group.Key);
                WriteIndices(to, group.Value);
            });
        });
        writer.Write(grid_build_dic.Count);
    }

    private static GridResInfo DecodeResourcePoint(int typeAndLevel) =>
        new((byte)(typeAndLevel / ResourceTypeFactor), (byte)(typeAndLevel % ResourceTypeFactor));

    /// <summary>Groups the cells by the type and level of their resource point.</summary>
    private static Dictionary<int, List<int>> GroupByTypeAndLevel(Dictionary<int, GridResInfo> points)
    {
        var groups = new Dictionary<int, List<int>>();
        foreach (var (index, point) in points)
            groups.GetOrAdd(point.sub_type * ResourceTypeFactor + point.level).Add(index);
        return groups;
    }
}
