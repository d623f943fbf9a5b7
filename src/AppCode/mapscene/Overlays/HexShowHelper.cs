using GameEngine.ResNS;

namespace GameEngine.SceneNS;

/// <summary>
/// Draws overlays on the map's cells: owners and borders, areas of effect, highlights, sight and fog. Changes to single cells are only
/// drawn when the view moves or the scripts request a refresh. Main thread only.
/// </summary>
[LuaVisible]
public sealed partial class HexShowHelper : ICellOverlay
{
    /// <summary>The height above the map's root, in world units.</summary>
    private const float OverlayHeight = 0.1f;

    // Render queues of the territory's materials.
    private const int TopRenderQueue = 3500;          // on top of everything
    private const int FillRenderQueue = 1860;         // on the ground, below the objects
    private const int BorderRenderQueue = 1861;

    /// <summary>The <see cref="Shader.MaxDetail"/> that selects the shader variants with depth testing; 0 selects those without.</summary>
    private const int DepthTestShaderDetail = 300;

    private static readonly SessionSingleton<HexShowHelper> s_instance =
        new(static () => new HexShowHelper(), static overlays => overlays.Destroy());

    /// <summary>
    /// The shaders of the territory's fills and borders. While <see cref="Shader.MaxDetail"/> is 0, they ignore the depth buffer.
    /// </summary>
    private static readonly string[] s_territoryShaderNames = ["GridMap/grid_map_hex", "GridMap/grid_map_border"];

    private static readonly Color s_resourceFillColor = new(1, 1, 0.86f, 0.1f);
    private static readonly Color s_resourceEdgeColor = new(1, 1, 0.86f, 0.3f);

    private readonly TerritoryOverlay _territory = new();
    private readonly SightOverlay _sight;
    private readonly FogOverlay _fog = new();
    private readonly HighlightOverlay _highlight = new("HexHighLight");
    private readonly HighlightOverlay _resourceHighlight = new("ResHexHighLight")
    {
        FillColor = s_resourceFillColor, EdgeColor = s_resourceEdgeColor,
    };
    private readonly BuffOverlay _buffs = new();

    /// <summary>The parent of all layers. It is destroyed with the map's root.</summary>
    private SceneObject? _overlayRoot;

    /// <summary>Whether the overlays have been attached to a map since the last <see cref="Destroy"/>.</summary>
    private bool _isAttachedToMap;

    // The cells that were drawn last. The territory and the sight can also be drawn without the other overlays.
    private CellWindow _drawnCells = CellWindow.None;
    private CellWindow _drawnTerritoryCells = CellWindow.None;
    private CellWindow _drawnSightCells = CellWindow.None;

    // The redraws that the next frame performs. Until an overlay is loaded, each frame tries again.
    private bool _needsRedraw;
    private bool _needsTerritoryRedraw;
    private bool _needsSightRedraw;

    /// <summary>The pending argument of <see cref="SetShowTop"/>, which is applied once the materials are loaded.</summary>
    private bool? _pendingShowTop;

    private HexShowHelper()
    {
        _sight = new SightOverlay(_territory);
        _highlight.FillColor = _highlight.EdgeColor = defaultHighLightColor;
    }

    public static HexShowHelper instance => s_instance.Value;

    /// <summary>The switches, indexed by <see cref="HexShowLuaControlCase"/>.</summary>
    public static int[] hex_show_lua_control_int_ary { get; set; } = new int[128];

    public static int GetHexShowLuaControlIntAry(int index) => hex_show_lua_control_int_ary[index];

    public static void SetHexShowLuaControlIntAry(int index, int value) => hex_show_lua_control_int_ary[index] = value;

    /// <summary>Attaches the overlays to a new map's root and removes the previous map's cells.</summary>
    public void Attach(SceneObject parent)
    {
        if (_overlayRoot != null)
            Release();
        else
            Init();
        _overlayRoot!.Transform.SetParent(parent.Transform, keepWorldPosition: false);
        _overlayRoot.Transform.LocalPosition = new Vector3(0, OverlayHeight, 0);
    }

    /// <summary>Removes the cells of the previous map.</summary>
    public void Release()
    {
        if (_isAttachedToMap)
            ClearCells();
    }

    /// <summary>Removes all cells and releases the materials.</summary>
    public void Destroy()
    {
        ClearCells();
        DestroyLayers();
        if (_overlayRoot != null)
            _overlayRoot.DestroyNow();
        _overlayRoot = null;
        _isAttachedToMap = false;
    }

    /// <summary>Shows a window of cells. The end row and column are exclusive.</summary>
    /// <param name="force">Whether to redraw the cells even if the same ones were drawn last.</param>
    public void UpdateRender(int min_r, int min_c, int max_r, int max_c, bool force)
    {
        _needsRedraw = _needsTerritoryRedraw = _needsSightRedraw = false;
        (var window, force) = ChooseWindow(CellWindow.Create(min_r, min_c, max_r, max_c), _drawnCells, force);
        if (!force && window == _drawnCells)
            return;

        _drawnCells = window;
        DrawTerritory(window, force, IsSwitchOn(HexShowLuaControlCase.OldLogic));
        DrawSight(window);
        DrawFog();
    }

    /// <summary>Draws only the territory. Ignores <see cref="HexShowLuaControlCase.OldLogic"/>.</summary>
    public void UpdateRender_OnlyNormal(int min_r, int min_c, int max_r, int max_c, bool force)
    {
        _needsTerritoryRedraw = false;
        (var window, force) = ChooseWindow(CellWindow.Create(min_r, min_c, max_r, max_c), _drawnTerritoryCells, force);
        if (!force && window == _drawnTerritoryCells)
            return;

        DrawTerritory(window, force, useOldLogic: false);
    }

    public void UpdateRender_OnlySight(int min_r, int min_c, int max_r, int max_c, bool force)
    {
        _needsSightRedraw = false;
        (var window, force) = ChooseWindow(CellWindow.Create(min_r, min_c, max_r, max_c), _drawnSightCells, force);
        if (!force && window == _drawnSightCells)
            return;

        DrawSight(window);
    }

    /// <summary>Redraws all overlays in the next frame.</summary>
    public void ForceRefrash() => _needsRedraw = true;

    public void ForceRefrash_OnlyNormal() => _needsTerritoryRedraw = true;

    public void ForceRefrash_OnlySight() => _needsSightRedraw = true;

    /// <summary>Animates the highlights and performs requested redraws. Called once per frame.</summary>
    public void Update()
    {
        var time = Engine.Current.Clock.Time;
        _highlight.Step(time);
        _resourceHighlight.Step(time);
        _buffs.Step();
        if (_drawnCells.IsNone)
            return;

        var (startRow, startCol, endRow, endCol) = _drawnCells;
        var needsAll = _needsRedraw || (IsSwitchOn(HexShowLuaControlCase.OldLogic)
            ? _needsTerritoryRedraw || _needsSightRedraw
            : _needsTerritoryRedraw && _needsSightRedraw);
        if (needsAll)
            UpdateRender(startRow, startCol, endRow, endCol, force: true);
        else if (_needsTerritoryRedraw)
            UpdateRender_OnlyNormal(startRow, startCol, endRow, endCol, force: true);
        else if (_needsSightRedraw)
            UpdateRender_OnlySight(startRow, startCol, endRow, endCol, force: true);
    }

    /// <summary>Draws the territory on top of everything, or on the ground.</summary>
    public void SetShowTop(bool top_state)
    {
        _pendingShowTop = _territory.IsReady ? null : top_state;
        if (!_territory.IsReady)
            return;

        _territory.SetRenderQueues(top_state ? TopRenderQueue : FillRenderQueue, top_state ? TopRenderQueue : BorderRenderQueue);
        foreach (var name in s_territoryShaderNames)
        {
            var shader = ShaderMgr.instance.FindShader(name);
            if (shader != null && shader.Name == name)
                shader.MaxDetail = top_state ? 0 : DepthTestShaderDetail;
        }
    }

    private static bool IsSwitchOn(HexShowLuaControlCase control) => hex_show_lua_control_int_ary[(int)control] > 0;

    /// <summary>
    /// If scripts request too many cells, only the visible ones are redrawn. The others are drawn when they come into view.
    /// </summary>
    private static (CellWindow Window, bool Force) ChooseWindow(CellWindow requested, CellWindow current, bool force) =>
        requested.IsTooLarge ? (current, true) : (requested, force);

    private void ClearCells()
    {
        _territory.Clear();
        _sight.Clear();
        _fog.Clear();
        _highlight.Clear();
        _resourceHighlight.Clear();
        _buffs.Clear();
        _drawnCells = _drawnTerritoryCells = _drawnSightCells = CellWindow.None;
    }

    private void Init()
    {
        // The scene may have destroyed the container with the layers' objects, but their meshes and materials still have to be released.
        DestroyLayers();
        _overlayRoot = new SceneObject("Container");
        _isAttachedToMap = true;
        _territory.Create(
            _overlayRoot, () => OnTerritoryReady(HexShowLuaControlCase.OnMatLoaded_Normal),
            () => OnTerritoryReady(HexShowLuaControlCase.OnMatLoaded_Normal_Border));
        _highlight.Create(_overlayRoot);
        _resourceHighlight.Create(_overlayRoot);
        _sight.Create(_overlayRoot, () => DrawSight(_drawnCells));
        _buffs.Create(_overlayRoot);
        _fog.Create(_overlayRoot, DrawFog);
    }

    private void DestroyLayers()
    {
        _territory.Destroy();
        _highlight.Destroy();
        _resourceHighlight.Destroy();
        _sight.Destroy();
        _buffs.Destroy();
        _fog.Destroy();
    }

    private void OnTerritoryReady(HexShowLuaControlCase rereadSwitch)
    {
        if (_pendingShowTop is { } isTop)
            SetShowTop(isTop);
        if (_needsRedraw || _needsTerritoryRedraw)
            RedrawTerritory(rereadSwitch);
    }

    /// <param name="rereadSwitch">The switch that decides whether the cells are read again.</param>
    private void RedrawTerritory(HexShowLuaControlCase rereadSwitch) =>
        DrawTerritory(_drawnCells, IsSwitchOn(rereadSwitch), IsSwitchOn(HexShowLuaControlCase.OldLogic));

    /// <summary>Draws the territory. While it is hidden or still loading, each frame tries again.</summary>
    private void DrawTerritory(in CellWindow window, bool forceRead, bool useOldLogic)
    {
        _drawnTerritoryCells = window;
        if (!_territory.IsReady || !_territory.IsShown)
        {
            _needsRedraw = true;
            return;
        }

        if (window.IsNone)
            return;

        _territory.Draw(
            window, forceRead || IsSwitchOn(HexShowLuaControlCase.NormalAlwaysForce),
            IsSwitchOn(HexShowLuaControlCase.CheckHexDirty), useOldLogic);
    }

    private void DrawSight(in CellWindow window)
    {
        _drawnSightCells = window;
        if (!window.IsNone && !_sight.TryDraw(window))
            _needsSightRedraw = true;
    }

    private void DrawFog()
    {
        if (!_drawnCells.IsNone)
            _fog.Draw(_drawnCells);
    }
}

/// <summary>
/// Switches with which scripts change how the territory is drawn. A switch is on if its value is greater than 0. If all are off, cells
/// are only read again when the visible area changes or a refresh is requested.
/// </summary>
public enum HexShowLuaControlCase
{
    /// <summary>Reads the cells again when the material of the fills is loaded.</summary>
    OnMatLoaded_Normal,

    /// <summary>Reads the cells again when the material of the borders is loaded.</summary>
    OnMatLoaded_Normal_Border,

    /// <summary>Reads the cells again when the territory is shown.</summary>
    SetVisible,

    /// <summary>Reads the cells again for every redraw.</summary>
    NormalAlwaysForce,

    /// <summary>Keeps the shapes if neither the visible area nor any cell has changed.</summary>
    CheckHexDirty,

    /// <summary>
    /// The old logic reads the cells again for every redraw, redraws all overlays even if only one needs it, and chooses the textures of
    /// borders differently.
    /// </summary>
    OldLogic,
}
