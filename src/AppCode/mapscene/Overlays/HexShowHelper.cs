namespace GameEngine.SceneNS;

/// <summary>
/// Draws overlays on the map's cells: owners and borders, areas of effect, highlights, sight and fog. Changes by scripts are drawn
/// when the view moves or when the scripts request a refresh. Main thread only.
/// </summary>
[LuaVisible]
public sealed partial class HexShowHelper : ICellOverlay
{
    /// <summary>The height above the map's root, in world units.</summary>
    private const float Height = 0.1f;

    private static readonly SessionSingleton<HexShowHelper> s_instance =
        new(static () => new HexShowHelper(), static overlays => overlays.Destroy());

    private readonly TerritoryOverlay _territory = new();
    private readonly SightOverlay _sight;
    private readonly FogOverlay _fog = new();
    private readonly HighlightOverlay _highlight = new("HexHighLight");
    private readonly HighlightOverlay _resHighlight = new("ResHexHighLight") { FillColor = s_resFillColor, EdgeColor = s_resEdgeColor };
    private readonly BuffOverlay _buffs = new();

    /// <summary>The parent of all layers. It is destroyed with the map's root.</summary>
    private SceneObject? _container;

    /// <summary>Whether the overlays have been attached to a map since the last <see cref="Destroy"/>.</summary>
    private bool _isAttached;

    /// <summary>
    /// The cells that were drawn last: by all overlays, by the territory and by the sight. The latter two can also be drawn separately.
    /// </summary>
    private CellWindow _window = CellWindow.None;
    private CellWindow _territoryWindow = CellWindow.None;
    private CellWindow _sightWindow = CellWindow.None;

    /// <summary>
    /// Whether the next frame redraws all overlays, the territory or the sight. If an overlay isn't loaded yet, the following frames try
    /// again.
    /// </summary>
    private bool _needsUpdate;
    private bool _needsTerritoryUpdate;
    private bool _needsSightUpdate;

    private HexShowHelper()
    {
        _sight = new SightOverlay(_territory);
        _highlight.FillColor = _highlight.EdgeColor = defaultHighLightColor;
    }

    public static HexShowHelper instance => s_instance.Value;

    /// <summary>Attaches the overlays to a new map's root and removes the previous map's cells.</summary>
    public void Attach(SceneObject parent)
    {
        if (_container != null)
            Release();
        else
            Init();
        _container!.Transform.SetParent(parent.Transform, keepWorldPosition: false);
        _container.Transform.LocalPosition = new Vector3(0, Height, 0);
    }

    /// <summary>Removes the cells of the previous map.</summary>
    public void Release()
    {
        if (_isAttached)
            ClearCells();
    }

    /// <summary>Removes all cells and releases the materials.</summary>
    public void Destroy()
    {
        ClearCells();
        DestroyLayers();
        if (_container != null)
            _container.DestroyNow();
        _container = null;
        _isAttached = false;
    }

    /// <summary>Shows a window of cells. The end row and column are exclusive.</summary>
    /// <param name="force">Whether to redraw the cells even if the same ones were drawn last.</param>
    public void UpdateRender(int min_r, int min_c, int max_r, int max_c, bool force)
    {
        _needsUpdate = _needsTerritoryUpdate = _needsSightUpdate = false;
        (var window, force) = ChooseWindow(CellWindow.Create(min_r, min_c, max_r, max_c), _window, force);
        if (!force && window == _window)
            return;

        _window = window;
        DrawTerritory(window, force, IsOn(HexShowLuaControlCase.OldLogic));
        DrawSight(window);
        DrawFog();
    }

    /// <summary>Draws only the territory. Ignores <see cref="HexShowLuaControlCase.OldLogic"/>.</summary>
    public void UpdateRender_OnlyNormal(int min_r, int min_c, int max_r, int max_c, bool force)
    {
        _needsTerritoryUpdate = false;
        (var window, force) = ChooseWindow(CellWindow.Create(min_r, min_c, max_r, max_c), _territoryWindow, force);
        if (!force && window == _territoryWindow)
            return;

        DrawTerritory(window, force, isOldLogic: false);
    }

    public void UpdateRender_OnlySight(int min_r, int min_c, int max_r, int max_c, bool force)
    {
        _needsSightUpdate = false;
        (var window, force) = ChooseWindow(CellWindow.Create(min_r, min_c, max_r, max_c), _sightWindow, force);
        if (!force && window == _sightWindow)
            return;

        DrawSight(window);
    }

    /// <summary>Redraws all overlays in the next frame.</summary>
    public void ForceRefrash() => _needsUpdate = true;

    public void ForceRefrash_OnlyNormal() => _needsTerritoryUpdate = true;

    public void ForceRefrash_OnlySight() => _needsSightUpdate = true;

    /// <summary>Animates the highlights and performs requested redraws. Called once per frame.</summary>
    public void Update()
    {
        var time = Engine.Current.Clock.Time;
        _highlight.Step(time);
        _resHighlight.Step(time);
        _buffs.Step();
        if (_window.IsNone)
            return;

        var (startRow, startCol, endRow, endCol) = _window;
        var needsAll = _needsUpdate || (IsOn(HexShowLuaControlCase.OldLogic)
            ? _needsTerritoryUpdate || _needsSightUpdate
            : _needsTerritoryUpdate && _needsSightUpdate);
        if (needsAll)
            UpdateRender(startRow, startCol, endRow, endCol, force: true);
        else if (_needsTerritoryUpdate)
            UpdateRender_OnlyNormal(startRow, startCol, endRow, endCol, force: true);
        else if (_needsSightUpdate)
            UpdateRender_OnlySight(startRow, startCol, endRow, endCol, force: true);
    }

    /// <param name="hl_rc_list">Null for the center cell only.</param>
    /// <param name="blink_range">Whether to fill the cells as well as outline them.</param>
    public void ShowHighLight(int center_r, int center_c, Vector2i[]? hl_rc_list, bool blink_range) =>
        _highlight.Show(center_r, center_c, hl_rc_list ?? [new Vector2i(center_r, center_c)], blink_range);

    public void ShowHighLightRange(int center_r, int center_c, int range) =>
        ShowHighLight(center_r, center_c, HexNeighbors.GetRangeRC(center_r, center_c, range, 0), true);

    /// <param name="hl_rc_table">RC indices; null for the center cell only.</param>
    public void ShowHighLightLuaTable(int center_r, int center_c, int[]? hl_rc_table) =>
        ShowHighLight(center_r, center_c, hl_rc_table?.ToCells(), false);

    public void ClearHighLight() => _highlight.Hide();

    /// <summary>Sets the color of the next highlight.</summary>
    public void SetHighLightColor(Color c) => _highlight.FillColor = _highlight.EdgeColor = c;

    public void SetHighLightDefaultColor() => SetHighLightColor(defaultHighLightColor);

    /// <param name="hl_rc_list">The first <paramref name="array_cnt"/> elements are used. Null for the center cell only.</param>
    public void ShowResHighLight(int center_r, int center_c, Vector2i[]? hl_rc_list, int array_cnt, bool blink_range) =>
        _resHighlight.Show(
            center_r, center_c, hl_rc_list == null ? [new Vector2i(center_r, center_c)] : hl_rc_list.AsSpan(0, array_cnt), blink_range);

    /// <summary>Highlights the cells that a view of about w × h cells around the center would show.</summary>
    public void ShowResHightLightViewable(int center_r, int center_c, int w, int h)
    {
        var cells = HexNeighbors.GetViewableCamera(center_r, center_c, w, h, out var count);
        ShowResHighLight(center_r, center_c, cells, count, true);
    }

    public static void ShowResHighLightRange(int center_r, int center_c, int range)
    {
        var cells = HexNeighbors.GetRangeRC(center_r, center_c, range, 0);
        instance.ShowResHighLight(center_r, center_c, cells, cells.Length, true);
    }

    public void ClearResHighLight() => _resHighlight.Hide();

    /// <summary>Outlines an area of effect.</summary>
    /// <param name="center_rc">The RC index of the center, which identifies the area in later calls.</param>
    /// <param name="level">1 to 4. Determines the color of friends' areas.</param>
    /// <param name="relation">A value of <see cref="BUFF_RELATION"/>.</param>
    public void AddBuff(int center_rc, Vector2i[] buff_rc_list, byte level, byte relation) =>
        _buffs.Add(center_rc, buff_rc_list, level, relation);

    public void UpdateBuff(int center_rc, byte level, byte relation) => _buffs.Update(center_rc, level, relation);

    public void RemoveBuff(int center_rc) => _buffs.Remove(center_rc);

    /// <summary>Hides all areas of effect until one is added, updated or removed.</summary>
    public void ClearBuff() => _buffs.Hide();

    /// <summary>Does nothing, since the color depends on the level.</summary>
    public void SetBuffColor(Color c)
    {
    }

    /// <summary>Does nothing, like <see cref="SetBuffColor"/>.</summary>
    public void SetBuffDefaultColor()
    {
    }

    /// <summary>
    /// If scripts request a whole map, only the visible cells are redrawn. The others are drawn when they come into view.
    /// </summary>
    private static (CellWindow Window, bool Force) ChooseWindow(CellWindow requested, CellWindow current, bool force) =>
        requested.IsTooLarge ? (current, true) : (requested, force);

    private void ClearCells()
    {
        _territory.Clear();
        _sight.Clear();
        _fog.Clear();
        _highlight.Clear();
        _resHighlight.Clear();
        _buffs.Clear();
        _window = _territoryWindow = _sightWindow = CellWindow.None;
    }

    private void Init()
    {
        // The scene may have destroyed the container with the layers' objects, but their meshes and materials still have to be released.
        DestroyLayers();
        _container = new SceneObject("Container");
        _isAttached = true;
        _territory.Create(
            _container, () => OnTerritoryReady(HexShowLuaControlCase.OnMatLoaded_Normal),
            () => OnTerritoryReady(HexShowLuaControlCase.OnMatLoaded_Normal_Border));
        _highlight.Create(_container);
        _resHighlight.Create(_container);
        _sight.Create(_container, () => DrawSight(_window));
        _buffs.Create(_container);
        _fog.Create(_container, DrawFog);
    }

    private void DestroyLayers()
    {
        _territory.Destroy();
        _highlight.Destroy();
        _resHighlight.Destroy();
        _sight.Destroy();
        _buffs.Destroy();
        _fog.Destroy();
    }

    private void OnTerritoryReady(HexShowLuaControlCase forced)
    {
        if (_pendingShowTop is { } isTop)
            SetShowTop(isTop);
        if (_needsUpdate || _needsTerritoryUpdate)
            RedrawTerritory(forced);
    }

    /// <param name="forced">The switch that decides whether the cells are read again.</param>
    private void RedrawTerritory(HexShowLuaControlCase forced) =>
        DrawTerritory(_window, IsOn(forced), IsOn(HexShowLuaControlCase.OldLogic));

    /// <summary>Draws the territory. While it is hidden or still loading, each frame tries again.</summary>
    private void DrawTerritory(in CellWindow window, bool force, bool isOldLogic)
    {
        _territoryWindow = window;
        if (!_territory.IsReady || !_territory.IsShown)
        {
            _needsUpdate = true;
            return;
        }

        if (window.IsNone)
            return;

        _territory.Draw(
            window, force || IsOn(HexShowLuaControlCase.NormalAlwaysForce),
            IsOn(HexShowLuaControlCase.CheckHexDirty), isOldLogic);
    }

    private void DrawSight(in CellWindow window)
    {
        _sightWindow = window;
        if (!window.IsNone && !_sight.Draw(window))
            _needsSightUpdate = true;
    }

    private void DrawFog()
    {
        if (!_window.IsNone)
            _fog.Draw(_window);
    }
}

/// <summary>Switches with which scripts change how the territory is drawn. A switch is on if its value is greater than 0.</summary>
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

    /// <summary>Draws borders with the old logic. All overlays are then redrawn even if only one of them needs it.</summary>
    OldLogic,
}
