using GameEngine.Utils;

namespace GameEngine.SceneNS;

// Data that only the map editor uses: tables by cell, items that were placed by hand, and brush settings.
public sealed partial class GridSceneData
{
    private const int MaxObjectId = 1_000_000;

    /// <summary>Mountains and trees by ID.</summary>
    public Dictionary<int, GridObjData> grid_obj_dic = [];

    /// <summary>Roads, shores and cliffs by RC index. The tables by object block contain the same tiles.</summary>
    public Dictionary<int, GridRoadData> grid_road_dic = [];
    public Dictionary<int, GridRiverData> grid_river_dic = [];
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

    /// <summary>Resource points and buildings that were placed by hand. Not saved.</summary>
    public Dictionary<byte, Dictionary<int, GridResInfo>> custom_grid_res_dic = [];
    public Dictionary<int, GridBuildInfo> custom_grid_build_dic = [];

    /// <summary>The cells of the current road edit, their neighbors, and the other cells of the last large tile.</summary>
    public readonly HashSet<Vector2i> change_list = [];
    public readonly HashSet<Vector2i> near_list = [];
    public readonly List<int> link_list = [];

    /// <summary>The cells of the current cliff edit with their anchors, and the cells connected to them.</summary>
    public readonly HashSet<Vector3i> _cliff_change_list = [];
    public readonly HashSet<Vector2i> _cliff_near_list = [];

    /// <summary>The direction of the cliff brush, and its type, which is 0 for the plain brush.</summary>
    public int _cliff_dir_type;
    public int _brush_type;

    internal readonly UniqueIDHelper _obj_uid_helper = new(0, MaxObjectId, check_used: false);
}
