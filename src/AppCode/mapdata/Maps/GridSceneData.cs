using System.Text;
using GameEngine.GameData;
using GameEngine.Utils;
using Plugins.Utils;

namespace GameEngine.SceneNS;

/// <summary>
/// A world map. Its hexagonal cells have states, cities, buildings and resource points. The square grid below them has terrain, roads,
/// shores and cliffs. Cells and squares are identified by row and column, or by RC index. Without a value of their own, they use the
/// default of their block. Everything that is displayed is grouped by object block, an area of 10 × 10 cells or squares. Main thread only.
/// </summary>
public sealed partial class GridSceneData : IHexMap
{
    /// <summary>
    /// The path of the file with <see cref="all_start_list"/>. {0} is the project's data folder, {1} the setting "cliff_map_id".
    /// </summary>
    public const string path = "{0}/Resources/Data/GridScene/txt/start_cliff_{1}.txt";

    private const int RenderBlocksPerSide = GridSceneDefine.render_default_rc_cnt;
    private const int LogicBlocksPerSide = GridSceneDefine.logic_default_rc_cnt;
    private const int MaxObjectId = 1_000_000;

    /// <summary>Whether maps are edited instead of played. Squares without terrain of their own are then empty.</summary>
    public static bool editor_use;

    /// <summary>
    /// The gate to which each cell around a city without a template belongs. Keys are offsets from the city's center in cube coordinates.
    /// </summary>
    public static readonly Dictionary<Vector3i, int> split_map = [];

    /// <summary>
    /// How suitable each cell is as the center of its gate, by the same offsets as in <see cref="split_map"/>. Offsets that aren't listed
    /// have the value 1.
    /// </summary>
    public static readonly Dictionary<Vector3i, int> split_center_map = [];

    private static bool s_isSplitMapInitialized;

    public int scene_id;

    /// <summary>Width and height in cells.</summary>
    public int scene_size = 1000;
    public GridSceneCameraData camera_data;

    /// <summary>Stored in files, but not used.</summary>
    public int render_random;

    /// <summary>The time at which the resource points were generated, as month, day, hour and minute.</summary>
    public string version_str = "";

    /// <summary>Height and width of the blocks whose squares share a default terrain, in squares.</summary>
    public int render_r_cnt;
    public int render_c_cnt;

    /// <summary>Height and width of the blocks whose cells share a default state, in cells.</summary>
    public int logic_r_cnt;
    public int logic_c_cnt;

    /// <summary>The default terrain type of each terrain block.</summary>
    public byte[] rc_render_default_arr = new byte[RenderBlocksPerSide * RenderBlocksPerSide];

    /// <summary>
    /// The <see cref="GridLayerData.InstanceIndex"/> of each square's terrain, unless the square uses its block's default.
    /// </summary>
    public SparseGrid<int> grid_render_dic = new();

    /// <summary>The default state of each state block: state * 16 + sub-state.</summary>
    public byte[] rc_fullstate_default_arr = new byte[LogicBlocksPerSide * LogicBlocksPerSide];

    /// <summary>The state of each cell as state * 16 + sub-state, unless the cell uses its block's default.</summary>
    public SparseGrid<byte> grid_fullstate_dic = new();

    /// <summary>The sort order of the states. Keys are state * 16 + sub-state.</summary>
    public Dictionary<byte, byte> fullstate_order_dic = [];

    // The objects, decorations, roads, shores and cliffs of each object block. The inner keys are the RC indices of squares.
    public Dictionary<int, List<GridObjData>> grid_rcobj_dic = [];
    public Dictionary<int, List<GridDetailData>> grid_rcdetail_dic = [];
    public Dictionary<int, Dictionary<int, GridRoadData>> grid_rcroad_dic = [];
    public Dictionary<int, Dictionary<int, GridRiverData>> grid_rcriver_dic = [];
    public Dictionary<int, Dictionary<int, GridCliffData>> grid_rccliff_dic = [];

    /// <summary>
    /// The limits of the visible area for each row of object blocks: the last hidden column before the area and the first hidden column
    /// after it. Null if the whole map is visible.
    /// </summary>
    public Vector2i[]? r_limit_arr;

    /// <summary>Like <see cref="r_limit_arr"/>, but contains the hidden rows for each column.</summary>
    public Vector2i[]? c_limit_arr;

    /// <summary>The object blocks that are covered by clouds at the border.</summary>
    public HashSet<int> grid_rcedge_dic = [];

    /// <summary>Configuration IDs of cities, by object block and by the RC index of their center.</summary>
    public Dictionary<int, Dictionary<int, int>> grid_rc_npccity_dic = [];

    /// <summary>Resource points by the state of their cell, then by RC index.</summary>
    public Dictionary<byte, Dictionary<int, GridResInfo>> grid_res_dic = [];

    /// <summary>
    /// Triples of numbers for the map designers' tools. They are stored in a text file with a single line, such as "12-40-3,15-41-3".
    /// </summary>
    public List<Vector3i> all_start_list = [];

    // Only the map editor fills the following tables and brush settings.

    /// <summary>Mountains and trees by ID.</summary>
    public Dictionary<int, GridObjData> grid_obj_dic = [];

    /// <summary>Roads by RC index. <see cref="grid_rcroad_dic"/> contains the same tiles.</summary>
    public Dictionary<int, GridRoadData> grid_road_dic = [];

    /// <summary>Shores by RC index. <see cref="grid_rcriver_dic"/> contains the same tiles.</summary>
    public Dictionary<int, GridRiverData> grid_river_dic = [];

    /// <summary>Cliffs by RC index. <see cref="grid_rccliff_dic"/> contains the same tiles.</summary>
    public Dictionary<int, GridCliffData> grid_cliff_dic = [];

    /// <summary>Cities by configuration ID.</summary>
    public Dictionary<int, GridNpcCityData> grid_npccity_dic = [];

    /// <summary>
    /// The owner of each cell by RC index: the city's configuration ID * 100 + gate * 10, plus 1 for the center of the gate.
    /// </summary>
    public Dictionary<int, int> npccity_owns_dic = [];

    /// <summary>For each object block, all cities whose template's range includes the block.</summary>
    public Dictionary<int, List<GridNpcCityData>> editor_grid_rc_npccity_dic = [];

    /// <summary>Buildings by RC index.</summary>
    public Dictionary<int, GridBuildInfo> grid_build_dic = [];

    /// <summary>Resource points that were placed by hand, by state and RC index. Not saved.</summary>
    public Dictionary<byte, Dictionary<int, GridResInfo>> custom_grid_res_dic = [];

    /// <summary>Buildings that were placed by hand, by RC index. Not saved.</summary>
    public Dictionary<int, GridBuildInfo> custom_grid_build_dic = [];

    /// <summary>The squares to which the current edit adds roads.</summary>
    public readonly HashSet<Vector2i> change_list = [];

    /// <summary>Squares with a road next to a road that the current edit has added or removed.</summary>
    public readonly HashSet<Vector2i> near_list = [];

    /// <summary>The result of the last call of <see cref="GetLinkType"/>.</summary>
    public readonly List<int> link_list = [];

    /// <summary>The row, column and anchor of each cliff that was queued by <see cref="SetCliff"/>.</summary>
    public readonly HashSet<Vector3i> _cliff_change_list = [];

    /// <summary>Squares with a cliff that connects to a cliff that the current edit has added or removed.</summary>
    public readonly HashSet<Vector2i> _cliff_near_list = [];

    /// <summary>The direction of the cliff brush.</summary>
    public int _cliff_dir_type;

    /// <summary>The type of the cliff brush; 0 for the plain brush.</summary>
    public int _brush_type;

    internal readonly UniqueIDHelper _obj_uid_helper = new(0, MaxObjectId, check_used: false);

    /// <summary>Stored separately, because binary files contain only the number of buildings.</summary>
    private int _buildingCount;

    /// <summary>
    /// The limits of the visible area for each row and column of object blocks. Null if the whole map is visible, or if limits are
    /// missing.
    /// </summary>
    public (Vector2i[] Rows, Vector2i[] Cols)? VisibleAreaLimits =>
        r_limit_arr is { } rows && c_limit_arr is { } cols && Math.Min(rows.Length, cols.Length) >= scene_size / GridSceneDefine.obj_update_rc
            ? (rows, cols)
            : null;

    /// <summary>Null if no engine is running or the setting is missing. The list is then neither loaded nor saved.</summary>
    private static string? StartListPath =>
        Engine.IsRunning && Engine.Current.Settings.GetString("cliff_map_id") is { Length: > 0 } id
            ? string.Format(path, "Assets", id)
            : null;

    /// <summary>Initializes an empty map.</summary>
    public void InitDefault(int size)
    {
        SetSize(size);
        camera_data.InitDefault();
    }

    public void DoubleRegenDefault(float factor) => Resize(DeterministicMath.Truncate(scene_size * factor));

    /// <param name="delta">Half the number of rows and columns to add. They are added at the end, so existing cells don't move.</param>
    public void CloneRegenDefault(int delta) => Resize(scene_size + 2 * delta);

    /// <summary>Stores the terrain of each square separately and resets the default of all blocks to 0.</summary>
    public void GenRCRenderDefalutArr()
    {
        for (var row = 0; row < scene_size; row++)
        {
            for (var col = 0; col < scene_size; col++)
                grid_render_dic[GridSceneDefine.GetDataIDByRC(row, col)] = GetRenderData(row, col).InstanceIndex;
        }

        rc_render_default_arr = new byte[RenderBlocksPerSide * RenderBlocksPerSide];
    }

    /// <summary>Stores the state of each cell separately and sets the default of each block to its most frequent state.</summary>
    public void GenRCSubStateDefalutArr()
    {
        var counts = new int[LogicBlocksPerSide * LogicBlocksPerSide, byte.MaxValue + 1];
        for (var row = 0; row < scene_size; row++)
        {
            for (var col = 0; col < scene_size; col++)
            {
                var state = GetFullStateByRC(row, col);
                grid_fullstate_dic[GridSceneDefine.GetDataIDByRC(row, col)] = state;
                counts[ToBlockPosition(row, logic_r_cnt, LogicBlocksPerSide) * LogicBlocksPerSide
                    + ToBlockPosition(col, logic_c_cnt, LogicBlocksPerSide), state]++;
            }
        }

        rc_fullstate_default_arr = new byte[LogicBlocksPerSide * LogicBlocksPerSide];
        for (var block = 0; block < rc_fullstate_default_arr.Length; block++)
        {
            for (var state = 1; state <= byte.MaxValue; state++)
            {
                if (counts[block, state] > counts[block, rc_fullstate_default_arr[block]])
                    rc_fullstate_default_arr[block] = (byte)state;
            }
        }
    }

    /// <summary>Reloads <see cref="all_start_list"/>. The list is empty if there is no file.</summary>
    public void set_all_start_list()
    {
        all_start_list = [];
        foreach (var triple in readTxtFile().Split(',', StringSplitOptions.RemoveEmptyEntries))
        {
            if (triple.Split('-') is [var first, var second, var third, ..]
                && int.TryParse(first, out var x) && int.TryParse(second, out var y) && int.TryParse(third, out var z))
            {
                all_start_list.Add(new Vector3i(x, y, z));
            }
        }
    }

    public void save_all_start_list() =>
        writeTxtFile(string.Join(',', all_start_list.Select(static triple => $"{triple.x}-{triple.y}-{triple.z}")));

    /// <summary>Returns the file's content without line breaks; empty if there is no file.</summary>
    public static string readTxtFile() =>
        StartListPath is { } file && FileUtils.IsFileExists(file) ? FileUtils.ReadTxtFromFile(file)?.ReplaceLineEndings("") ?? "" : "";

    public static void writeTxtFile(string str)
    {
        if (StartListPath is { } file)
            DataFile.Save(file, Encoding.UTF8.GetBytes(str + Environment.NewLine));
    }

    /// <summary>Fills <see cref="split_map"/> and <see cref="split_center_map"/> on the first call.</summary>
    public static void InitSplitMap()
    {
        if (s_isSplitMapInitialized)
            return;

        s_isSplitMapInitialized = true;
        AddGate(0, [new(1, -1, 0), new(2, -1, -1)],
            new(1, -1, 0), new(1, 0, -1), new(2, -2, 0), new(2, -1, -1), new(2, 0, -2), new(3, -3, 0), new(3, -2, -1), new(3, -1, -2), new(3, 0, -3));
        AddGate(1, [new(0, 1, -1), new(0, 2, -2)],
            new(0, 0, 0), new(0, 1, -1), new(0, 2, -2), new(0, 3, -3), new(-1, 2, -1), new(-1, 3, -2), new(-2, 3, -1), new(1, 1, -2), new(1, 2, -3), new(2, 1, -3));
        AddGate(2, [new(-1, 1, 0), new(-2, 1, 1)],
            new(-1, 1, 0), new(-1, 0, 1), new(-2, 2, 0), new(-2, 1, 1), new(-2, 0, 2), new(-3, 3, 0), new(-3, 2, 1), new(-3, 1, 2), new(-3, 0, 3));
        AddGate(3, [new(0, -1, 1), new(0, -2, 2)],
            new(0, -1, 1), new(0, -2, 2), new(0, -3, 3), new(1, -2, 1), new(2, -3, 1), new(1, -3, 2), new(-1, -1, 2), new(-2, -1, 3), new(-1, -2, 3));
    }

    /// <summary>Throws if a map can't have this size. RC indices limit the number of columns.</summary>
    internal static int ValidateSize(int size) => size is >= 1 and <= GridSceneDefine.RENDER_ID_TRANS
        ? size
        : throw new InvalidDataException($"a map can't be {size} cells wide");

    private void SetSize(int size)
    {
        scene_size = ValidateSize(size);
        render_r_cnt = render_c_cnt = size / RenderBlocksPerSide;
        logic_r_cnt = logic_c_cnt = size / LogicBlocksPerSide;
    }

    /// <summary>Changes the map's size and recalculates the default values of all blocks.</summary>
    private void Resize(int size)
    {
        SetSize(size);
        GenRCRenderDefalutArr();
        GenRCSubStateDefalutArr();
    }

    private static void AddGate(int gate, Vector3i[] preferredCenters, params Vector3i[] offsets)
    {
        foreach (var offset in offsets)
            split_map.Add(offset, gate);
        split_center_map.Add(preferredCenters[0], 100);
        split_center_map.Add(preferredCenters[1], 200);
    }
}
