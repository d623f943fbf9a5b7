using System.Runtime.CompilerServices;
using Plugins.Utils;

namespace GameEngine.SceneNS;

/// <summary>Paints the whole map into a small texture, colored by state, terrain or another property. Main thread only.</summary>
[LuaVisible]
public sealed partial class GridMinimapHelper : IMapChangeListener
{
    /// <summary>Maps up to this size have one texel per cell. Larger maps have at least this many texels per side.</summary>
    private const int MaxDetailedMapSize = 500;

    /// <summary>The maximum width and height of a texel, in cells.</summary>
    private const int MaxCellsPerTexel = 5;

    private const int RoadMarkerRadius = 2;
    private const int RelayPostMarkerRadius = 3;
    private const int CliffMarkerRadius = 1;
    private const int TerrainView = 0;
    private const int StateView = 1;
    private const int SubStateView = 2;
    private const int StartPositionView = 4;

    private static readonly Color32 s_relayPostColor = new(0, 0, 255, 255);
    private static readonly Color32 s_white = new(255, 255, 255, 255);
    private static readonly Color32 s_red = new(255, 0, 0, 255);

    private static readonly SessionSingleton<GridMinimapHelper> s_instance =
        new(static () => new GridMinimapHelper(), static minimap => minimap.Destroy());
    private static readonly Color32[] s_layerColors =
    [
        new(84, 112, 33, 255), new(142, 126, 90, 255), new(0, 255, 255, 255), new(89, 0, 255, 255),
        new(185, 183, 186, 255), new(109, 255, 0, 255), new(255, 0, 0, 255), new(255, 115, 0, 255),
        new(255, 88, 255, 255), new(128, 88, 255, 255), new(0, 88, 255, 255), new(0, 255, 0, 255),
        new(255, 255, 0, 255), new(0, 0, 195, 255), new(0, 0, 165, 255), new(0, 0, 135, 255),
    ];

    /// <summary>The property that determines the colors: 0 for terrain, 1 for state, 2 for sub-state, 4 for starting position.</summary>
    public int data_show_type;

    /// <summary>Set when the map editor changes cells. The scripts read and clear it.</summary>
    public bool minimap_dirty;

    /// <summary>Whether the next refresh repaints everything.</summary>
    public bool refrash_all;

    /// <summary>Whether to show roads and relay posts.</summary>
    public bool show_road = true;

    /// <summary>The cells that changed since the last refresh.</summary>
    public List<GridRCInfo> rc_change_set = [];

    private readonly int[] _layerCellCounts = new int[16];

    /// <summary>The width and height of the painted map, in cells.</summary>
    private int _mapSize;

    /// <summary>The width and height of a texel, in cells.</summary>
    private int _cellsPerTexel = 1;

    /// <summary>The texture to paint. Scripts get it as <see cref="texture"/>, after the first upload.</summary>
    private Texture2D? _paintedTexture;

    /// <summary>The rows of texels that were painted since the last upload. The end is exclusive.</summary>
    private (int First, int End) _dirtyRows;

    /// <summary>The colors of the current view, by state × 16 + sub-state.</summary>
    private readonly Color32[] _stateColors = new Color32[256];

    public static GridMinimapHelper instance => s_instance.Value;

    /// <summary>Implemented in AppCode/tools/MapEditor, so that this folder doesn't depend on the map editor.</summary>
    private static partial IMapMarkers Markers { get; }

    /// <summary>Null before the first <see cref="RefrashTexture"/>.</summary>
    public Texture2D? texture { get; private set; }

    public Color[] layer_color_arr { get; } = Array.ConvertAll(s_layerColors, static color => (Color)color);

    /// <summary>
    /// Whether another map was loaded since the last refresh. Unlike <see cref="refrash_all"/>, it isn't reset by
    /// <see cref="RefrashLayerCnt"/>.
    /// </summary>
    internal bool IsOutdated { private get; set; }

    public Color32 GetLayerColor(int index) => s_layerColors[index];

    /// <summary>The number of cells with this terrain type or state, as counted by the last <see cref="RefrashLayerCnt"/>.</summary>
    public int GetLayerCnt(int layer_type) => _layerCellCounts[layer_type];

    public void Clear() => rc_change_set.Clear();

    void IMapChangeListener.OnSquareChanged(int row, int col) => rc_change_set.Add(new GridRCInfo(row, col));

    /// <summary>Counts the cells of each terrain type, state or sub-state, depending on <see cref="data_show_type"/>.</summary>
    public void RefrashLayerCnt()
    {
        Array.Clear(_layerCellCounts);
        refrash_all = false;
        if (GridSceneDataMgr.instance.GetData() is not { } map)
            return;

        for (var row = 0; row < map.scene_size; row++)
        {
            for (var col = 0; col < map.scene_size; col++)
                _layerCellCounts[GetCellValue(map, row, col)]++;
        }
    }

    /// <summary>Paints the changed cells, or the whole map if it was never painted or is outdated.</summary>
    public void RefrashBuff()
    {
        if (GridSceneDataMgr.instance.GetData() is not { } map)
            return;

        UpdateStateColors();
        if (_paintedTexture == null || _mapSize != map.scene_size)
        {
            Destroy();
            _mapSize = map.scene_size;
            var side = GetTextureSize(_mapSize);
            _cellsPerTexel = (_mapSize + side - 1) / side;
            _paintedTexture = new Texture2D(side, side) { Name = "Minimap" };
        }

        if (texture == null || refrash_all || IsOutdated)
        {
            refrash_all = IsOutdated = false;
            PaintWholeMap(map, _paintedTexture);
        }
        else
        {
            PaintChangedCells(map, _paintedTexture);
        }
    }

    /// <summary>Paints the changes and uploads them. Returns null if no map has been painted yet.</summary>
    public Texture2D? RefrashTexture()
    {
        RefrashBuff();
        if (_paintedTexture != null && _dirtyRows.End > _dirtyRows.First)
            _paintedTexture.Apply(_dirtyRows.First, _dirtyRows.End - _dirtyRows.First);
        _dirtyRows = default;
        return texture = _paintedTexture;
    }

    /// <summary>Saves the texture as BuildConfig/save_file_N.png in the working directory. N is <see cref="data_show_type"/>.</summary>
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

    private static int GetTextureSize(int mapSize) =>
        mapSize <= MaxDetailedMapSize ? Math.Max(mapSize, 1) : Math.Max(mapSize / MaxCellsPerTexel, MaxDetailedMapSize);

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void PaintWholeMap(GridSceneData map, Texture2D texture)
    {
        _dirtyRows = (0, texture.Height);
        var texels = texture.Pixels;
        texels.Clear();
        for (var row = 0; row < _mapSize; row += _cellsPerTexel)
        {
            var texel = row / _cellsPerTexel * texture.Width;
            for (var col = 0; col < _mapSize; col += _cellsPerTexel)
                texels[texel++] = GetCellColor(map, row, col);
        }

        // Only maps that were opened in the map editor have cliffs, roads and posts.
        if (data_show_type == TerrainView)
            PaintMarkers(texture, map.grid_cliff_dic.Keys, CliffMarkerRadius, s_red);
        if (show_road)
        {
            PaintMarkers(texture, map.grid_road_dic.Keys, RoadMarkerRadius, s_white);
            PaintMarkers(texture, Markers.RelayPostCells, RelayPostMarkerRadius, s_relayPostColor);
        }

        foreach (var city in Markers.PlayerCityCells)
            PaintCell(texture, city / GridSceneDefine.RENDER_ID_TRANS, city % GridSceneDefine.RENDER_ID_TRANS, s_white);
    }

    private void PaintChangedCells(GridSceneData map, Texture2D texture)
    {
        foreach (var (row, col) in rc_change_set)
        {
            var cell = GridSceneDefine.GetDataIDByRC(row, col);
            var isRoad = show_road && map.grid_road_dic.ContainsKey(cell);
            if (isRoad)
                PaintMarker(texture, cell, RoadMarkerRadius, s_white);
            if (show_road)
                PaintMarkers(texture, Markers.RelayPostCells, RelayPostMarkerRadius, s_relayPostColor);
            PaintCell(texture, row, col, isRoad ? s_white : GetCellColor(map, row, col));
        }

        rc_change_set.Clear();
    }

    private void PaintMarkers(Texture2D texture, IReadOnlyCollection<int> cells, int radius, Color32 color)
    {
        foreach (var cell in cells)
            PaintMarker(texture, cell, radius, color);
    }

    /// <summary>Paints a cell and those around it, except in the map's first row and column.</summary>
    private void PaintMarker(Texture2D texture, int cell, int radius, Color32 color)
    {
        GridSceneDefine.GetRC(cell, out var row, out var col);
        for (var r = Math.Max(row - radius, 1); r <= row + radius; r++)
        {
            for (var c = Math.Max(col - radius, 1); c <= col + radius; c++)
                PaintCell(texture, r, c, color);
        }
    }

    private void PaintCell(Texture2D texture, int row, int col, Color32 color)
    {
        if ((uint)row >= (uint)_mapSize || (uint)col >= (uint)_mapSize)
            return;

        var texelRow = row / _cellsPerTexel;
        texture.Pixels[texelRow * texture.Width + col / _cellsPerTexel] = color;
        _dirtyRows = _dirtyRows.End == 0
            ? (texelRow, texelRow + 1)
            : (Math.Min(_dirtyRows.First, texelRow), Math.Max(_dirtyRows.End, texelRow + 1));
    }

    private int GetCellValue(GridSceneData map, int row, int col)
    {
        map.GetSubStateByRC(row, col, out var state, out var subState);
        return data_show_type switch
        {
            TerrainView => map.GetRenderData(row, col).GetMaxValueLayer(),
            StateView or StartPositionView => state,
            SubStateView => subState,
            _ => 0,
        };
    }

    private Color32 GetCellColor(GridSceneData map, int row, int col)
    {
        if (data_show_type is not (StateView or SubStateView or StartPositionView))
            return s_layerColors[data_show_type == TerrainView ? map.GetRenderData(row, col).GetMaxValueLayer() : 0];

        map.GetSubStateByRC(row, col, out var state, out var subState);
        return data_show_type == StartPositionView && Markers.StartCells?.Contains(GridSceneDefine.GetDataIDByRC(row, col)) == true
            ? s_layerColors[state]
            : _stateColors[state << 4 | subState];
    }

    private void UpdateStateColors()
    {
        for (var fullState = 0; fullState < _stateColors.Length; fullState++)
        {
            var (state, subState) = (fullState >> 4, fullState & 15);
            _stateColors[fullState] = data_show_type switch
            {
                StartPositionView => Scale(s_layerColors[state], 0.5f),
                _ when state == 0 => subState switch { 1 => new(0, 0, 255, 255), 2 => new(100, 100, 100, 255), _ => new(0, 0, 0, 255) },
                SubStateView => Blend(s_layerColors[state], s_layerColors[subState], 0.3f),
                _ => Scale(s_layerColors[state], 1 - subState / 20f),
            };
        }
    }

    private static Color32 Scale(Color32 color, float factor) => Blend(new Color32(0, 0, 0, 255), color, factor);

    private static Color32 Blend(Color32 from, Color32 to, float fraction)
    {
        return new Color32(Mix(from.r, to.r), Mix(from.g, to.g), Mix(from.b, to.b), 255);

        byte Mix(byte a, byte b) => (byte)(a + (b - a) * fraction);
    }
}
