using System.Runtime.CompilerServices;

namespace GameEngine.SceneNS;

/// <summary>Colors the visible cells by their owners, and draws borders between the owners' land.</summary>
internal sealed partial class TerritoryOverlay
{
    // The states that stand for the two types of water.
    public const int FirstWaterState = 11;
    public const int SecondWaterState = 12;

    // The texture for fills has a quarter for each type of fill.
    private const int BuildingQuarter = 0;
    private const int CellQuarter = 1;
    private const int AreaQuarter = 2;
    private const int WaterQuarter = 3;

    private static readonly Rect[] s_textureQuarters =
        [new(0, 0, 0.5f, 0.5f), new(0, 0.5f, 0.5f, 0.5f), new(0.5f, 0, 0.5f, 0.5f), new(0.5f, 0.5f, 0.5f, 0.5f)];
    private static readonly TerritoryPalette[] s_fillPalettes =
        [TerritoryPalette.Buildings, TerritoryPalette.Cells, TerritoryPalette.Areas, TerritoryPalette.Water];

    private readonly HexLayer _fillLayer = new("HexShow", 0.1f, "scene/GridScene/mat/hex_mat.assetbundle", 4, MeshBatch.QuadTriangles);
    private readonly SparseGrid<HEX_RC_INFO> _cells = new();
    private readonly List<Fill> _mainFills = [];
    private readonly List<Fill> _subFills = [];

    /// <summary>The visible cells and one ring around them, as of the last read. Later changes appear after the next read.</summary>
    private HEX_RC_INFO[] _cachedCells = [];
    private CellWindow _cachedWindow = CellWindow.None;

    /// <summary>Whether cells have changed since the last read.</summary>
    private bool _hasChanges;

    private bool _isErrorLogged;

    /// <summary>From 0 to 1. <see cref="TerritoryPalette"/> defines what this means for each color.</summary>
    public float Opacity { get; set; } = 1;

    /// <summary>Whether the first and the second type of water count as linked and are therefore drawn in blue.</summary>
    public (bool First, bool Second) IsWaterLinked { get; set; }

    /// <summary>Whether to use the map editor's colors and to draw cells outside all states.</summary>
    public bool IsEditorMode { get; set; }

    public bool IsShown
    {
        get => _fillLayer.IsShown;
        set => _fillLayer.IsShown = _borderLayer.IsShown = value;
    }

    public bool IsReady => _fillLayer.IsReady && _borderLayer.IsReady;

    private int CachedColumnCount => _cachedWindow.ColumnCount + 2;

    public void Create(SceneObject parent, Action onFillsReady, Action onBordersReady)
    {
        _fillLayer.Create(parent, onFillsReady);
        _borderLayer.Create(parent, onBordersReady);
    }

    public void SetRenderQueues(int fillQueue, int borderQueue)
    {
        _fillLayer.ModifyMaterial(material => material.RenderQueue = fillQueue);
        _borderLayer.ModifyMaterial(material => material.RenderQueue = borderQueue);
    }

    public void SetCellInfo(int row, int col, HEX_RC_INFO info)
    {
        _cells[GridSceneDefine.GetDataIDByRC(row, col)] = info;
        _hasChanges = true;
    }

    public HEX_RC_INFO GetCellInfo(int row, int col) => _cells.TryGetValue(row, col, out var info) ? info : default;

    public void ClearCellInfo()
    {
        _cells.Clear();
        _hasChanges = true;
    }

    public void Clear()
    {
        ClearCellInfo();
        _mainFills.Clear();
        _subFills.Clear();
        ClearBorders();
        _cachedWindow = CellWindow.None;
        _fillLayer.Clear();
        _borderLayer.Clear();
    }

    public void Destroy()
    {
        _fillLayer.Destroy();
        _borderLayer.Destroy();
    }

    /// <param name="forceRead">Whether to read the cells again even if the same ones are visible.</param>
    /// <param name="skipIfUnchanged">
    /// Whether to keep the shapes if neither the visible area nor any cell has changed, even if <paramref name="forceRead"/> is set.
    /// </param>
    /// <param name="useOldLogic">Whether to always read the cells again, and to choose textures for both strips of a border.</param>
    public void Draw(in CellWindow window, bool forceRead, bool skipIfUnchanged, bool useOldLogic)
    {
        _isErrorLogged = false;
        if (useOldLogic || !skipIfUnchanged || _hasChanges || window != _cachedWindow)
        {
            if (useOldLogic || forceRead || window != _cachedWindow)
                ReadCells(window);
            RebuildFillsAndBorders(useOldLogic);
        }

        var fills = _fillLayer.Batch!;
        fills.Clear();
        AddFills(fills, _mainFills);
        AddFills(fills, _subFills);
        fills.UpdateMesh();
        DrawBorders();
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void ReadCells(in CellWindow window)
    {
        _hasChanges = false;
        _cachedWindow = window;
        var size = CachedColumnCount * (window.RowCount + 2);
        if (_cachedCells.Length < size)
        {
            _cachedCells = new HEX_RC_INFO[size];
            _cellBorders = new CellBorders[size];
        }

        var next = 0;
        for (var row = window.StartRow - 1; row <= window.EndRow; row++)
        {
            for (var col = window.StartCol - 1; col <= window.EndCol; col++)
                _cachedCells[next++] = GetCellInfo(row, col);
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void RebuildFillsAndBorders(bool useOldLogic)
    {
        _mainFills.Clear();
        _subFills.Clear();
        ClearBorders();
        var data = GridSceneDataMgr.instance;
        var map = data.loadcompletes[GridSceneDataMgr.LogicPart] ? data.GetData() : null;
        var window = _cachedWindow;
        for (var row = window.StartRow; row < window.EndRow; row++)
        {
            var index = (row - window.StartRow + 1) * CachedColumnCount + 1;
            for (var col = window.StartCol; col < window.EndCol; col++, index++)
            {
                var info = _cachedCells[index];
                if (info.grid_type == HexShowHelper.GRID_TYPE_NONE)
                {
                    AddUnsetCell(map, row, col);
                    continue;
                }

                var quarter = info.grid_type is HexShowHelper.GRID_TYPE_SINGLE or HexShowHelper.GRID_TYPE_MULTI ? CellQuarter : BuildingQuarter;
                _mainFills.Add(new Fill(row, col, quarter, info.main_color_type));
                if (info.grid_type is HexShowHelper.GRID_TYPE_MULTI or HexShowHelper.GRID_TYPE_BUILD_MULTI)
                    _subFills.Add(new Fill(row, col, AreaQuarter, info.sub_color_type));
                AddBorders(index, col, info.main_color_type);
            }
        }

        ChooseTextureHalves(useOldLogic);
    }

    /// <summary>Adds a cell that the scripts haven't set, in a faint color. Only the map editor shows cells outside all states.</summary>
    private void AddUnsetCell(GridSceneData? map, int row, int col)
    {
        byte state = 0;
        map?.GetSubStateByRC(row, col, out state, out _);
        if (map != null && state == 0 && !IsEditorMode)
            return;

        _mainFills.Add(state switch
        {
            FirstWaterState => new Fill(row, col, WaterQuarter, IsWaterLinked.First ? 1 : 0),
            SecondWaterState => new Fill(row, col, WaterQuarter, IsWaterLinked.Second ? 1 : 0),
            _ => new Fill(row, col, CellQuarter, 0),
        });
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void AddFills(MeshBatch batch, List<Fill> fills)
    {
        foreach (var fill in fills)
        {
            // Fully transparent cells are skipped, because they would cost as much as visible ones.
            var color = GetFillColor(fill);
            if (color.W > 0)
                batch.AddCell(HexShape.GetOrigin(fill.Row, fill.Col), 0, s_textureQuarters[fill.TextureQuarter], color);
        }
    }

    private Vector4 GetFillColor(Fill fill)
    {
        if (!IsEditorMode)
            return s_fillPalettes[fill.TextureQuarter].Get(fill.ColorIndex, Opacity, ref _isErrorLogged);

        var layer = GetEditorColor(fill.ColorIndex);
        return fill.TextureQuarter == AreaQuarter
            ? new Vector4(1 - layer.r, 1 - layer.g, 1 - layer.b, Opacity)
            : new Vector4(layer.r, layer.g, layer.b, Opacity / 2);
    }

    private static Color GetEditorColor(int colorIndex)
    {
        var colors = GridMinimapHelper.instance.layer_color_arr;
        return colors[colorIndex < colors.Length ? colorIndex : 0];
    }

    private readonly record struct Fill(int Row, int Col, int TextureQuarter, int ColorIndex);
}
