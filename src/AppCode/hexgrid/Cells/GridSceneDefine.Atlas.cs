namespace GameEngine.SceneNS;

// The terrain's texture atlas. A texture index is one byte and covers 8 types with 32 tiles each. Tile 15 of the first five types has its
// own position and size.
public static partial class GridSceneDefine
{
    /// <summary>Width and height of a tile, as a fraction of the atlas.</summary>
    public const float tex_uv_size = 0.0625f;

    private const int TilesOfType = 32;
    private const int SpecialTile = 15;

    /// <summary>UV offset of each tile within its type's area: two blocks of 4 by 4 tiles, each from top to bottom.</summary>
    public static readonly Vector2[] rc_uv_map =
    [
        .. Enumerable.Range(0, TilesOfType).Select(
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

    public static byte GetTexIndex(byte type, byte value) =>
        (byte)(value == 0 && type == 0 ? SpecialTile : value + type * TilesOfType);

    public static Vector2 GetUVByTexIndex(int tex_index) => tex_index == 0 ? Vector2.Zero : tex_uv_vec[tex_index];

    public static float GetTexUVSize(int tex_index) =>
        tex_index % TilesOfType == SpecialTile && tex_index / TilesOfType < special_uv_vec.Length
            ? special_uv_vec[tex_index / TilesOfType].Z
            : tex_uv_size;

    public static void InitTexUVVec()
    {
        for (var i = 0; i < tex_uv_vec.Length; i++)
        {
            var type = i / TilesOfType;
            tex_uv_vec[i] = new Vector2(type % 2 * 0.5f, type / 2 * 0.25f) + rc_uv_map[i % TilesOfType];
        }

        for (var type = 0; type < special_uv_vec.Length; type++)
            tex_uv_vec[type * TilesOfType + SpecialTile] = new Vector2(special_uv_vec[type].X, special_uv_vec[type].Y);
    }
}
