using GameEngine.Utils;

namespace GameEngine.SceneNS;

// What only the map editor keeps: tables by single cells, items placed by hand, and the state of its brushes.
public sealed partial class GridSceneData
{
    private const int LastObjectId = 1_000_000;

    /// <summary>Objects by their ids.</summary>
    public Dictionary<int, GridObjData> grid_obj_dic = [];

    /// <summary>Roads, shores and cliffs by RC index. The records are the same as in the tables by object block.</summary>
    public Dictionary<int, GridRoadData> grid_road_dic = [];
    public Dictionary<int, GridRiverData> grid_river_dic = [];
    public Dictionary<int, GridCliffData> grid_cliff_dic = [];

    /// <summary>The cities by configuration id.</summary>
    public Dictionary<int, GridNpcCityData> grid_npccity_dic = [];

    /// <summary>Who owns a cell: configuration id * 100 + gate * 10, and 1 more for the gate's centre.</summary>
    public Dictionary<int, int> npccity_owns_dic = [];

    /// <summary>For each object block the cities whose template reaches into it.</summary>
    public Dictionary<int, List<GridNpcCityData>> editor_grid_rc_npccity_dic = [];

    /// <summary>Buildings by RC index.</summary>
    public Dictionary<int, GridBuildInfo> grid_build_dic = [];

    /// <summary>The resource points and buildings that were placed by hand. No file keeps them.</summary>
    public Dictionary<byte, Dictionary<int, GridResInfo>> custom_grid_res_dic = [];
    public Dictionary<int, GridBuildInfo> custom_grid_build_dic = [];

    /// <summary>The cells of the current edit of roads, those beside it, and the partners of the last piece.</summary>
    public readonly HashSet<Vector2i> change_list = [];
    public readonly HashSet<Vector2i> near_list = [];
    public readonly List<int> link_list = [];

    /// <summary>The cells of the current edit of cliffs with their anchors, and those joined to it.</summary>
    public readonly HashSet<Vector3i> _cliff_change_list = [];
    public readonly HashSet<Vector2i> _cliff_near_list = [];

    /// <summary>The brush of cliffs: its direction, and 0 for the plain one.</summary>
    public int _cliff_dir_type;
    public int _brush_type;

    internal readonly UniqueIDHelper _obj_uid_helper = new(0, LastObjectId, check_used: false);
}
