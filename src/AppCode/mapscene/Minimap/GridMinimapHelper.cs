using Plugins.Utils;

namespace GameEngine.SceneNS;

/// <summary>Paints the whole map into a small texture, in a colour for each region or another of its views. Main thread only.</summary>
[LuaVisible]
public sealed partial class GridMinimapHelper : IMapChanges
{
    /// <summary>Larger maps get a texel for several cells: at least this many a side, and one for at most so many cells.</summary>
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

    /// <summary>One of the views: 0 ground, 1 regions, 2 their parts, 4 where players start.</summary>
    public int data_show_type;

    /// <summary>Set when the editor has changed cells; for the scripts to read and clear.</summary>
    public bool minimap_dirty;

    /// <summary>Whether the next refresh paints everything.</summary>
    public bool refrash_all;
    public bool show_road = true;

    /// <summary>The cells that changed since the last refresh.</summary>
    public List<GridRCInfo> rc_change_set = [];

    private readonly int[] _layerCounts = new int[16];

    /// <summary>Cells a side of the painted map.</summary>
    private int _mapSize;

    /// <summary>On each side.</summary>
    private int _cellsPerTexel = 1;

    /// <summary>What is painted; scripts get it as <see cref="texture"/> once it is shown.</summary>
    private Texture2D? _picture;

    /// <summary>The texel rows that were painted since they were last shown; the end is exclusive.</summary>
    private (int First, int End) _paintedRows;

    public static GridMinimapHelper instance => s_instance.Value;

    /// <summary>The editor's tools lie above the map's scene and fill this in.</summary>
    private static partial IMapMarks Marks { get; }

    /// <summary>None before the first <see cref="RefrashTexture"/>.</summary>
    public Texture2D? texture { get; private set; }

    /// <summary>The palette.</summary>
    public Color[] layer_color_arr { get; } = Array.ConvertAll(s_layerColors, static color => (Color)color);

    public Color32 GetLayerColor(int index) => s_layerColors[index];

    /// <summary>The cells that had a value of the view when they were counted last.</summary>
    public int GetLayerCnt(int layer_type) => _layerCounts[layer_type];

    /// <summary>Whether another map has come since the last painting. The scripts' own switch ends with a count of the cells.</summary>
    internal bool IsOutdated { private get; set; }

    /// <summary>Forgets the changed cells.</summary>
    public void Clear() => rc_change_set.Clear();

    void IMapChanges.CellChanged(int row, int col) => rc_change_set.Add(new GridRCInfo(row, col));

    /// <summary>Counts the values of the view over all cells.</summary>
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

    /// <summary>Paints what has changed, or everything while there is no <see cref="texture"/>.</summary>
    public void RefrashBuff()
    {
        if (GridSceneDataMgr.instance.GetData() is not { } map)
            return;

        FindStateColors();
        if (_picture == null || _mapSize != map.scene_size)
        {
            Destroy();
            _mapSize = map.scene_size;
            var side = CalcTextureSide(_mapSize);
            _cellsPerTexel = (_mapSize + side - 1) / side;
            _picture = new Texture2D(side, side) { Name = "Minimap" };
        }

        if (texture == null || refrash_all || IsOutdated)
        {
            refrash_all = IsOutdated = false;
            PaintAll(map, _picture);
        }
        else
        {
            PaintChanges(map, _picture);
        }
    }

    /// <summary>Paints what has changed and shows it. None without a map.</summary>
    public Texture2D? RefrashTexture()
    {
        RefrashBuff();
        if (_picture != null && _paintedRows.End > _paintedRows.First)
            _picture.Apply(_paintedRows.First, _paintedRows.End - _paintedRows.First);
        _paintedRows = default;
        return texture = _picture;
    }

    /// <summary>Writes the texture to a file named after the view, in the tools' working folder.</summary>
    /// <param name="map_id">Has no effect.</param>
    public void SaveTextureFile(int map_id)
    {
        if (texture != null)
            FileUtils.CreateBinFile($"BuildConfig/save_file_{data_show_type}.png", texture.EncodePng());
    }

    public void Destroy()
    {
        if (_picture != null)
            _picture.DestroyNow();
        _picture = texture = null;
    }

    private static int CalcTextureSide(int cells) =>
        cells <= DetailedSide ? Math.Max(cells, 1) : Math.Max(cells / MostCellsPerTexel, DetailedSide);
}
