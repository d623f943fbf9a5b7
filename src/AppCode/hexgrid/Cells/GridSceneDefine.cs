namespace GameEngine.SceneNS;

/// <summary>Sizes, kinds and blocks of the world map.</summary>
public static partial class GridSceneDefine
{
    /// <summary>Cells a side of the open map.</summary>
    public static int SCENE_WH_SIZE = 2000;

    /// <summary>World units a side of one square of the render grid.</summary>
    public const int GRID_SIZE = 4;

    /// <summary>Parts a side into which a square of the render grid is split, and their size.</summary>
    public const int GRID_SPLIT_CNT = 1;
    public const float GRID_SPLIT_SIZE = GRID_SIZE / GRID_SPLIT_CNT;

    /// <summary>Cells a side of the blocks that share a default in the map's render and logic data.</summary>
    public const int render_default_rc_cnt = 20;
    public const int logic_default_rc_cnt = 50;

    /// <summary>Cells a side of the blocks in which map data is updated.</summary>
    public const int data_update_rc = 50;

    /// <summary>Cells a side of the blocks that hold the map's objects.</summary>
    public const int obj_update_rc = 10;

    /// <summary>What a row counts in an RC index.</summary>
    public const int RENDER_ID_TRANS = 3000;

    /// <summary>All RC indices of the largest map.</summary>
    internal const int IndexCount = RENDER_ID_TRANS * RENDER_ID_TRANS;

    public const int MAIN_TYPE_EMPTY = 0;
    public const int MAIN_TYPE_PLAYER = 1;
    public const int MAIN_TYPE_RES = 2;
    public const int MAIN_TYPE_NPC = 3;
    public const int MAIN_TYPE_BUILD = 4;
    public const int MAIN_TYPE_POST = 5;
    public const int MAIN_TYPE_NEWCITY = 6;
    public const int MAIN_TYPE_BARN = 7;
    public const int MAIN_TYPE_NEUTRAL_BUILD = 8;
    public const int MAIN_TYPE_MISSION_NPC = 10;
    public const int MAIN_TYPE_DIBIAO = 90;
    public const int MAIN_TYPE_MOUNTAIN = 91;
    public const int MAIN_TYPE_TREE = 92;
    public const int MAIN_TYPE_RIVER = 93;
    public const int MAIN_TYPE_ROAD = 94;
    public const int MAIN_TYPE_OTHER = 95;
    public const int MAIN_TYPE_SCALESUB = 96;
    public const int MAIN_TYPE_CLIFF = 97;

    /// <summary>Folder and main type of a map object by its path type.</summary>
    public static readonly string[] obj_path_type_define = ["", "mountain", "trees"];
    public static readonly int[] obj_type_define = [MAIN_TYPE_EMPTY, MAIN_TYPE_MOUNTAIN, MAIN_TYPE_TREE];

    /// <summary>Pieces of rivers for several squares: two digits for each square tell which of its corners they cover.</summary>
    public static readonly int[] river_links =
        [208, 312, 404, 514, 606, 915, 1111, 1313, 20802, 31203, 40404, 51405, 60606, 80204, 91509, 111111, 131313];

    public static readonly string[] season_strs = ["spring", "summer", "autumn", "winter"];

    /// <summary>The RC index of a cell, or the key of a block. It is unique for columns from 0 to 2999.</summary>
    public static int GetDataIDByRC(int row, int col) => row * RENDER_ID_TRANS + col;

    public static void GetRC(int rc_index, out int row, out int col)
    {
        row = rc_index / RENDER_ID_TRANS;
        col = rc_index % RENDER_ID_TRANS;
    }

    internal static Vector2i GetRC(int rc_index) => new(rc_index / RENDER_ID_TRANS, rc_index % RENDER_ID_TRANS);

    /// <summary>The object block of a cell; cells outside the map belong to the blocks at its edge.</summary>
    public static Vector2i GetObjRC(int row, int col)
    {
        var last = SCENE_WH_SIZE / obj_update_rc - 1;
        return new Vector2i(
            Math.Max(Math.Min(row / obj_update_rc, last), 0),
            Math.Max(Math.Min(col / obj_update_rc, last), 0));
    }

    /// <summary>The key of a cell's object block.</summary>
    public static int CalcObjRC(int rc_index)
    {
        GetRC(rc_index, out var row, out var col);
        return GetDataIDByRC(row / obj_update_rc, col / obj_update_rc);
    }
}
