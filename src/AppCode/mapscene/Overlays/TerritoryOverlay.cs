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
    private static readonly TerritoryColors[] s_colors =
        [TerritoryColors.Buildings, TerritoryColors.Cells, TerritoryColors.Areas, TerritoryColors.Water];

    private readonly HexLayer _fills = new("HexShow", 0.1f, "scene/GridScene/mat/hex_mat.assetbundle", 4, MeshBatch.QuadTriangles);
    private readonly SparseGrid<HEX_RC_INFO> _cells = new();
    private readonly List<Fill> _mainFills = [];
    private readonly List<Fill> _subFills = [];

    /// <summary>The visible cells and one ring around them, as of the last read. Later changes appear after the next read.</summary>
    private HEX_RC_INFO[] _cachedCells = [];
    private CellWindow _cachedWindow = CellWindow.None;

    /// <summary>Whether cells have changed since the last read.</summary>
    private bool _hasChanges;

    private bool _isErrorLogged;

    /// <summary>From 0 to 1. <see cref="TerritoryColors"/> defines what this means for each color.</summary>
    public float Opacity { get; set; } = 1;

    /// <summary>Whether the first and the second type of water count as linked and are therefore drawn in blue.</summary>
    public (bool First, bool Second) WaterLinks { get; set; }

    /// <summary>Whether to use the map editor's colors and to draw cells outside all states.</summary>
    public bool IsEditor { get; set; }

    public bool IsShown
    {
        get => _fills.IsShown;
        set => _fills.IsShown = _strips.IsShown = value;
    }

    public bool IsReady => _fills.IsReady && _strips.IsReady;

    private int CachedCols => _cachedWindow.Cols + 2;

    public void Create(SceneObject parent, Action onFillsReady, Action onBordersReady)
    {
        _fills.Create(parent, onFillsReady);
        _strips.Create(parent, onBordersReady);
    }

    public void SetRenderQueues(int fillQueue, int borderQueue)
    {
        _fills.ChangeMaterial(material => material.RenderQueue = fillQueue);
        _strips.ChangeMaterial(material => material.RenderQueue = borderQueue);
    }

    public void SetInfo(int row, int col, HEX_RC_INFO info)
    {
        _cells[GridSceneDefine.GetDataIDByRC(row, col)] = info;
        _hasChanges = true;
    }

    public HEX_RC_INFO GetInfo(int row, int col) => _cells.TryGetValue(row, col, out var info) ? info : default;

    public void ClearInfo()
    {
        _cells.Clear();
        _hasChanges = true;
    }

    public void Clear()
    {
        ClearInfo();
        _mainFills.Clear();
        _subFills.Clear();
        ClearBorders();
        _cachedWindow = CellWindow.None;
        _fills.Clear();
        _strips.Clear();
    }

    public void Destroy()
    {
        _fills.Destroy();
        _strips.Destroy();
    }

    /// <param name="force">Whether to read the cells again even if the same ones are visible.</param>
    /// <param name="onlyChanges">
    /// Whether to keep the shapes if neither the visible area nor any cell has changed, even if <paramref name="force"/> is set.
    /// </param>
    /// <param name="isOldLogic">Whether to always read the cells again, and to choose textures for both strips of a border.</param>
    public void Draw(in CellWindow window, bool force, bool onlyChanges, bool isOldLogic)
    {
        _isErrorLogged = false;
        if (isOldLogic || !onlyChanges || _hasChanges || window != _cachedWindow)
        {
            if (isOldLogic || force || window != _cachedWindow)
                ReadCells(window);
            FindFillsAndBorders(isOldLogic);
        }

        var fills = _fills.Batch!;
        fills.Clear();
        AddFills(fills, _mainFills);
        AddFills(fills, _subFills);
        fills.Apply();
        DrawBorders();
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void ReadCells(in CellWindow window)
    {
        _hasChanges = false;
        _cachedWindow = window;
        var size = CachedCols * (window.Rows + 2);
        if (_cachedCells.Length < size)
        {
            _cachedCells = new HEX_RC_INFO[size];
            _borders = new CellBorders[size];
        }

        var next = 0;
        for (var row = window.StartRow - 1; row <= window.EndRow; row++)
        {
            for (var col = window.StartCol - 1; col <= window.EndCol; col++)
                _cachedCells[next++] = GetInfo(row, col);
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void FindFillsAndBorders(bool isOldLogic)
    {
        _mainFills.Clear();
        _subFills.Clear();
        ClearBorders();
        var data = GridSceneDataMgr.instance;
        var map = data.loadcompletes[GridSceneDataMgr.LogicPart] ? data.GetData() : null;
        var window = _cachedWindow;
        for (var row = window.StartRow; row < window.EndRow; row++)
        {
            var index = (row - window.StartRow + 1) * CachedCols + 1;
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
                FindBorders(index, col, info.main_color_type);
            }
        }

        ChooseTextureHalves(isOldLogic);
    }

    /// <summary>Adds a cell that the scripts haven't set, in a faint color. Only the map editor shows cells outside all states.</summary>
    private void AddUnsetCell(GridSceneData? map, int row, int col)
    {
        byte state = 0;
        map?.GetSubStateByRC(row, col, out state, out _);
        if (map != null && state == 0 && !IsEditor)
            return;

        _mainFills.Add(state switch
        {
            FirstWaterState => new Fill(row, col, WaterQuarter, WaterLinks.First ? 1 : 0),
            SecondWaterState => new Fill(row, col, WaterQuarter, WaterLinks.Second ? 1 : 0),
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
                batch.AddCell(HexShape.GetOrigin(fill.Row, fill.Col), 0, s_textureQuarters[fill.Quarter], color);
        }
    }

    private Vector4 GetFillColor(Fill fill)
    {
        if (!IsEditor)
            return s_colors[fill.Quarter].Get(fill.Color, Opacity, ref _isErrorLogged);

        var layer = GetEditorColor(fill.Color);
        return fill.Quarter == AreaQuarter
            ? new Vector4(1 - layer.r, 1 - layer.g, 1 - layer.b, Opacity)
            : new Vector4(layer.r, layer.g, layer.b, Opacity / 2);
    }

    private static Color GetEditorColor(int color)
    {
        var colors = GridMinimapHelper.instance.layer_color_arr;
        return colors[color < colors.Length ? color : 0];
    }

    private readonly record struct Fill(int Row, int Col, int Quarter, int Color);
}
