namespace GameEngine.SceneNS;

/// <summary>
/// A world map: a square grid of cells with terrain, objects, states and resource points. Cells are identified by row and column or by RC
/// index. Most cells have no values of their own and use their block's defaults. Objects, roads, shores, cliffs and cities are grouped by
/// the key of their object block. Main thread only.
/// </summary>
public sealed partial class GridSceneData : IHexMap
{
    /// <summary>Whether the map comes from the editor's files. In this case, squares are empty by default.</summary>
    public static bool editor_use;

    public int scene_id;

    /// <summary>Width and height in cells.</summary>
    public int scene_size = 1000;
    public GridSceneCameraData camera_data;

    /// <summary>Stored in files, but not used.</summary>
    public int render_random;

    /// <summary>The time at which the resource points were generated, as month, day, hour and minute.</summary>
    public string version_str = "";

    /// <summary>
    /// Width and height of the blocks that share a default terrain, and of the blocks that share a default state, in cells.
    /// </summary>
    public int render_r_cnt;
    public int render_c_cnt;
    public int logic_r_cnt;
    public int logic_c_cnt;

    /// <summary>The default texture type of each terrain block.</summary>
    public byte[] rc_render_default_arr = new byte[RenderBlocks * RenderBlocks];

    /// <summary>The <see cref="GridLayerData.Number"/> of each square's terrain, unless the square uses its block's default.</summary>
    public CellTable<int> grid_render_dic = new();

    /// <summary>The default state of each state block: state * 16 + sub-state.</summary>
    public byte[] rc_fullstate_default_arr = new byte[LogicBlocks * LogicBlocks];
    public CellTable<byte> grid_fullstate_dic = new();

    /// <summary>The sort order of the states.</summary>
    public Dictionary<byte, byte> fullstate_order_dic = [];

    public Dictionary<int, List<GridObjData>> grid_rcobj_dic = [];
    public Dictionary<int, List<GridDetailData>> grid_rcdetail_dic = [];
    public Dictionary<int, Dictionary<int, GridRoadData>> grid_rcroad_dic = [];
    public Dictionary<int, Dictionary<int, GridRiverData>> grid_rcriver_dic = [];
    public Dictionary<int, Dictionary<int, GridCliffData>> grid_rccliff_dic = [];

    /// <summary>
    /// The limits of the visible area, in object blocks. For each row, the last hidden column before the area and the first hidden column
    /// after it. For each column, the corresponding rows. Null if the whole map is visible.
    /// </summary>
    public Vector2i[]? r_limit_arr;
    public Vector2i[]? c_limit_arr;

    /// <summary>The object blocks that are covered by clouds at the border.</summary>
    public HashSet<int> grid_rcedge_dic = [];

    /// <summary>Configuration IDs of cities, by object block and by the RC index of their center.</summary>
    public Dictionary<int, Dictionary<int, int>> grid_rc_npccity_dic = [];

    /// <summary>Resource points by the state of their cell, then by RC index.</summary>
    public Dictionary<byte, Dictionary<int, GridResInfo>> grid_res_dic = [];

    private const int RenderBlocks = GridSceneDefine.render_default_rc_cnt;
    private const int LogicBlocks = GridSceneDefine.logic_default_rc_cnt;

    /// <summary>Stored separately, because the game's files contain only this number and not the buildings.</summary>
    private int _buildingCount;

    /// <summary>
    /// The limits of the visible area by rows and by columns. Null if the whole map is visible, or if there are fewer limits than rows and
    /// columns.
    /// </summary>
    public (Vector2i[] Rows, Vector2i[] Cols)? Limits =>
        r_limit_arr is { } rows && c_limit_arr is { } cols && Math.Min(rows.Length, cols.Length) >= scene_size / GridSceneDefine.obj_update_rc
            ? (rows, cols)
            : null;

    /// <summary>Initializes an empty map.</summary>
    public void InitDefault(int size)
    {
        SetSize(size);
        camera_data.InitDefault();
    }

    /// <summary>Throws if a map can't have this size. RC indices limit the number of columns.</summary>
    internal static int CheckSize(int size) => size is >= 1 and <= GridSceneDefine.RENDER_ID_TRANS
        ? size
        : throw new InvalidDataException($"a map can't have {size} cells a side");

    private void SetSize(int size)
    {
        scene_size = CheckSize(size);
        render_r_cnt = render_c_cnt = size / RenderBlocks;
        logic_r_cnt = logic_c_cnt = size / LogicBlocks;
    }
}
