namespace GameEngine.SceneNS;

/// <summary>
/// One world map: a square of cells with their ground, objects, states and resource points. Cells are found by row and column
/// or by RC index. Most of them have no values of their own and take those of their block. Objects, roads, shores, cliffs and
/// cities lie in tables by the key of their object block. Main thread only.
/// </summary>
public sealed partial class GridSceneData : IHexMap
{
    /// <summary>Whether the map comes from the editor's files, whose ground begins empty.</summary>
    public static bool editor_use;

    public int scene_id;

    /// <summary>Cells a side.</summary>
    public int scene_size = 1000;
    public GridSceneCameraData camera_data;

    /// <summary>Carried by files; nothing reads it.</summary>
    public int render_random;

    /// <summary>The time at which the resource points were made, as the editor writes it: month, day, hour, minute.</summary>
    public string version_str = "";

    /// <summary>Cells a side of the blocks that share a default ground, and of those that share a default state.</summary>
    public int render_r_cnt;
    public int render_c_cnt;
    public int logic_r_cnt;
    public int logic_c_cnt;

    /// <summary>The default texture type of each ground block.</summary>
    public byte[] rc_render_default_arr = new byte[RenderBlocks * RenderBlocks];

    /// <summary>The <see cref="GridLayerData.Number"/> of the ground of each square that has its own.</summary>
    public CellTable<int> grid_render_dic = new();

    /// <summary>The default full state of each logic block: state * 16 + sub-state.</summary>
    public byte[] rc_fullstate_default_arr = new byte[LogicBlocks * LogicBlocks];
    public CellTable<byte> grid_fullstate_dic = new();

    /// <summary>An order of the full states.</summary>
    public Dictionary<byte, byte> fullstate_order_dic = [];

    public Dictionary<int, List<GridObjData>> grid_rcobj_dic = [];
    public Dictionary<int, List<GridDetailData>> grid_rcdetail_dic = [];
    public Dictionary<int, Dictionary<int, GridRoadData>> grid_rcroad_dic = [];
    public Dictionary<int, Dictionary<int, GridRiverData>> grid_rcriver_dic = [];
    public Dictionary<int, Dictionary<int, GridCliffData>> grid_rccliff_dic = [];

    /// <summary>
    /// What the player can see of the map: for each row of object blocks the last column before and the first column after, and
    /// the same for each column. None: all of it.
    /// </summary>
    public Vector2i[]? r_limit_arr;
    public Vector2i[]? c_limit_arr;

    /// <summary>The object blocks that carry a cloud of the border.</summary>
    public HashSet<int> grid_rcedge_dic = [];

    /// <summary>Configuration ids of cities by the RC index of their centre.</summary>
    public Dictionary<int, Dictionary<int, int>> grid_rc_npccity_dic = [];

    /// <summary>Resource points by the state of their cell and RC index.</summary>
    public Dictionary<byte, Dictionary<int, GridResInfo>> grid_res_dic = [];

    private const int RenderBlocks = GridSceneDefine.render_default_rc_cnt;
    private const int LogicBlocks = GridSceneDefine.logic_default_rc_cnt;

    /// <summary>Known from game files, too.</summary>
    private int _buildingCount;

    /// <summary>What the player can see, by rows and columns. Limits that don't reach over the whole map hold nobody.</summary>
    public (Vector2i[] Rows, Vector2i[] Cols)? Limits =>
        r_limit_arr is { } rows && c_limit_arr is { } cols && Math.Min(rows.Length, cols.Length) >= scene_size / GridSceneDefine.obj_update_rc
            ? (rows, cols)
            : null;

    /// <summary>Makes an empty map of a size.</summary>
    public void InitDefault(int size)
    {
        SetSize(size);
        camera_data.InitDefault();
    }

    /// <summary>Throws for a size that no map can have: cells are numbered in rows of the greatest one.</summary>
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
