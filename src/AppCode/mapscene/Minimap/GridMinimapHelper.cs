using Plugins.Utils;

namespace GameEngine.SceneNS;

/// <summary>Paints the whole map into a small texture, colored by region, terrain or another property. Main thread only.</summary>
[LuaVisible]
public sealed partial class GridMinimapHelper : IMapChanges
{
    /// <summary>Maps up to this size have one texel per cell. Larger maps have at least this many texels per side.</summary>
    private const int DetailedSide = 500;
    private const int MostCellsPerTexel = 5;

    private const int RoadReach = 2;
    private const int PostReach = 3;
    private const int CliffReach = 1;

    private static readonly Color32 s_postColor = new(0, 0, 255, 255);
    private static readonly Color32 s_white = new(255, 255, 255, 255);
    private static readonly Color32 s_red = new(255, 0, 0, 255);

    private static readonly PerRun<GridMinimapHelper> s_instance =
        new(static () => new GridMinimapHelper(), static minimap => minimap.Destroy());

    /// <summary>The property that determines the colors: 0 terrain, 1 region, 2 subregion, 4 starting positions.</summary>
    public int data_show_type;

    /// <summary>Set when the editor changes cells. The scripts read and clear it.</summary>
    public bool minimap_dirty;

    /// <summary>Whether the next refresh repaints everything.</summary>
    public bool refrash_all;
    public bool show_road = true;

    /// <summary>The cells that changed since the last refresh.</summary>
    public List<GridRCInfo> rc_change_set = [];

    private readonly int[] _layerCounts = new int[16];

    /// <summary>The width and height of the painted map, in cells.</summary>
    private int _mapSize;

    /// <summary>The width and height of a texel, in cells.</summary>
    private int _cellsPerTexel = 1;

    /// <summary>The texture to paint. Scripts get it as <see cref="texture"/>, after the first upload.</summary>
    private Texture2D? _paintedTexture;

    /// <summary>The rows of texels that were painted since the last upload. The end is exclusive.</summary>
    private (int First, int End) _paintedRows;

    public static GridMinimapHelper instance => s_instance.Value;

    /// <summary>Implemented in tools/MapEditor, which depends on this folder.</summary>
    private static partial IMapMarks Marks { get; }

    /// <summary>Null before the first <see cref="RefrashTexture"/>.</summary>
    public Texture2D? texture { get; private set; }

    public Color[] layer_color_arr { get; } = Array.ConvertAll(s_layerColors, static color => (Color)color);

    public Color32 GetLayerColor(int index) => s_layerColors[index];

    /// <summary>The number of cells with a terrain type or region, as of the last <see cref="RefrashLayerCnt"/>.</summary>
    public int GetLayerCnt(int layer_type) => _layerCounts[layer_type];

    /// <summary>
    /// Whether another map was loaded since the last refresh. Counting cells doesn't reset this, unlike <see cref="refrash_all"/>.
    /// </summary>
    internal bool IsOutdated { private get; set; }

    public void Clear() => rc_change_set.Clear();

    void IMapChanges.CellChanged(int row, int col) => rc_change_set.Add(new GridRCInfo(row, col));

    /// <summary>Counts the cells for each value of the current view.</summary>
    public void RefrashLayerCnt()
    {
        Array.Clear(_layerCounts);
        refrash_all = false;
        if (GridSceneDataMgr.instance.GetData() is not { } map)
            return;

        for (var row = 0; row < map.scene_size; row++)
        {
            for (var col = 0; col < map.scene_size; col++)
                _layerCounts[ValueAt(map, row, col)]++;
        }
    }

    /// <summary>Paints the changed cells, or the whole map if it was never painted or is outdated.</summary>
    public void RefrashBuff()
    {
        if (GridSceneDataMgr.instance.GetData() is not { } map)
            return;

        FindStateColors();
        if (_paintedTexture == null || _mapSize != map.scene_size)
        {
            Destroy();
            _mapSize = map.scene_size;
            var side = CalcTextureSide(_mapSize);
            _cellsPerTexel = (_mapSize + side - 1) / side;
            _paintedTexture = new Texture2D(side, side) { Name = "Minimap" };
        }

        if (texture == null || refrash_all || IsOutdated)
        {
            refrash_all = IsOutdated = false;
            PaintAll(map, _paintedTexture);
        }
        else
        {
            PaintChanges(map, _paintedTexture);
        }
    }

    /// <summary>Paints the changes and uploads them. Returns null if no map has been painted yet.</summary>
    public Texture2D? RefrashTexture()
    {
        RefrashBuff();
        if (_paintedTexture != null && _paintedRows.End > _paintedRows.First)
            _paintedTexture.Apply(_paintedRows.First, _paintedRows.End - _paintedRows.First);
        _paintedRows = default;
        return texture = _paintedTexture;
    }

    /// <summary>Saves the texture as a PNG file named after the view, in the tools' working directory.</summary>
    /// <param name="map_id">Unused.</param>
    public void SaveTextureFile(int map_id)
    {
        if (texture != null)
            FileUtils.CreateBinFile($"BuildConfig/save_file_{data_show_type}.png", texture.EncodePng());
    }

    public void Destroy()
    {
        if (_paintedTexture != null)
            _paintedTexture.DestroyNow();
        _paintedTexture = texture = null;
    }

    private static int CalcTextureSide(int cells) =>
        cells <= DetailedSide ? Math.Max(cells, 1) : Math.Max(cells / MostCellsPerTexel, DetailedSide);
}
