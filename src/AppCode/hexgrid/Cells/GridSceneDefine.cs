namespace GameEngine.SceneNS;

/// <summary>Constants of the world map: sizes, object types and the ground's texture atlas.</summary>
public static class GridSceneDefine
{
    /// <summary>Width and height of a square of the ground, in world units.</summary>
    public const int GRID_SIZE = 4;

    /// <summary>Number of parts into which each side of a ground square is split.</summary>
    public const int GRID_SPLIT_CNT = 1;

    /// <summary>Width and height of each part of a ground square, in world units.</summary>
    public const float GRID_SPLIT_SIZE = GRID_SIZE / GRID_SPLIT_CNT;

    /// <summary>Number of areas per side of the map. Each area has a default value in the map's render data.</summary>
    public const int render_default_rc_cnt = 20;

    /// <summary>Number of areas per side of the map. Each area has a default value in the map's logic data.</summary>
    public const int logic_default_rc_cnt = 50;

    /// <summary>Width and height of the areas in which map data is updated, in cells.</summary>
    public const int data_update_rc = 50;

    /// <summary>Width and height of a block, in cells. A block's objects are shown and hidden together.</summary>
    public const int obj_update_rc = 10;

    /// <summary>A cell's RC index is its row times this value, plus its column.</summary>
    public const int RENDER_ID_TRANS = 3000;

    /// <summary>The number of RC indices on the largest possible map.</summary>
    internal const int MaxCellCount = RENDER_ID_TRANS * RENDER_ID_TRANS;

    // The main types of map objects.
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

    /// <summary>Width and height of a tile, as a fraction of the atlas.</summary>
    public const float tex_uv_size = 0.0625f;

    /// <summary>The atlas has 8 types with 32 tiles each, so a texture index is one byte.</summary>
    private const int TilesPerType = 32;

    /// <summary>In the first five types, this tile has its own position and size.</summary>
    private const int SpecialTileIndex = 15;

    /// <summary>Width and height of the current map, in cells.</summary>
    public static int SCENE_WH_SIZE = 2000;

    /// <summary>Folder names of the objects in the map data, indexed by their path_type.</summary>
    public static readonly string[] obj_path_type_define = ["", "mountain", "trees"];

    /// <summary>Main types of the objects in the map data, indexed by their path_type.</summary>
    public static readonly int[] obj_type_define = [MAIN_TYPE_EMPTY, MAIN_TYPE_MOUNTAIN, MAIN_TYPE_TREE];

    /// <summary>
    /// IDs of the river tiles that span several squares. Every two digits are a bit mask of the corners that the tile covers in one square.
    /// </summary>
    public static readonly int[] MultiSquareRiverIds =
        [208, 312, 404, 514, 606, 915, 1111, 1313, 20802, 31203, 40404, 51405, 60606, 80204, 91509, 111111, 131313];

    public static readonly string[] season_strs = ["spring", "summer", "autumn", "winter"];

    /// <summary>UV offset of each tile within its type's area: two groups of 4 by 4 tiles, each from top to bottom.</summary>
    public static readonly Vector2[] rc_uv_map =
    [
        .. Enumerable.Range(0, TilesPerType).Select(
            i => new Vector2(i / 16 * 0.25f + i % 4 * tex_uv_size, (3 - i % 16 / 4) * tex_uv_size)),
    ];

    /// <summary>UV position of each texture index. Filled by <see cref="InitTexUVVec"/>.</summary>
    public static readonly Vector2[] tex_uv_vec = new Vector2[256];

    /// <summary>UV position (X, Y) and size (Z) of each type's special tile.</summary>
    public static readonly Vector3[] special_uv_vec =
    [
        new(0.5f, 0.5f, 0.25f),
        new(0.75f, 0.75f, 0.25f),
        new(0.875f, 0.5f, 0.125f),
        new(0, 0, 0),
        new(0.5f, 0.75f, 0.25f),
    ];

    /// <summary>
    /// Returns the RC index of a cell or, for the row and column of a block, the block's key. Both are unique for columns from 0 to 2999.
    /// </summary>
    public static int GetDataIDByRC(int row, int col) => row * RENDER_ID_TRANS + col;

    public static void GetRC(int rc_index, out int row, out int col)
    {
        row = rc_index / RENDER_ID_TRANS;
        col = rc_index % RENDER_ID_TRANS;
    }

    internal static Vector2i GetRC(int rc_index) => new(rc_index / RENDER_ID_TRANS, rc_index % RENDER_ID_TRANS);

    /// <summary>Returns the row and column of the block that contains a cell. Cells outside the map belong to the nearest block.</summary>
    public static Vector2i GetObjRC(int row, int col)
    {
        var last = SCENE_WH_SIZE / obj_update_rc - 1;
        return new Vector2i(
            Math.Max(Math.Min(row / obj_update_rc, last), 0),
            Math.Max(Math.Min(col / obj_update_rc, last), 0));
    }

    /// <summary>Returns the key of the block that contains a cell.</summary>
    public static int CalcObjRC(int rc_index)
    {
        GetRC(rc_index, out var row, out var col);
        return GetDataIDByRC(row / obj_update_rc, col / obj_update_rc);
    }

    public static byte GetTexIndex(byte type, byte value) =>
        (byte)(value == 0 && type == 0 ? SpecialTileIndex : value + type * TilesPerType);

    public static Vector2 GetUVByTexIndex(int tex_index) => tex_index == 0 ? Vector2.Zero : tex_uv_vec[tex_index];

    public static float GetTexUVSize(int tex_index) =>
        tex_index % TilesPerType == SpecialTileIndex && tex_index / TilesPerType < special_uv_vec.Length
            ? special_uv_vec[tex_index / TilesPerType].Z
            : tex_uv_size;

    public static void InitTexUVVec()
    {
        for (var i = 0; i < tex_uv_vec.Length; i++)
        {
            var type = i / TilesPerType;
            tex_uv_vec[i] = new Vector2(type % 2 * 0.5f, type / 2 * 0.25f) + rc_uv_map[i % TilesPerType];
        }

        for (var type = 0; type < special_uv_vec.Length; type++)
            tex_uv_vec[type * TilesPerType + SpecialTileIndex] = new Vector2(special_uv_vec[type].X, special_uv_vec[type].Y);
    }
}
