namespace GameEngine.SceneNS;

/// <summary>
/// Draws the overlays of the map's cells over the ground: owners and borders, areas of effect, highlights, sight and fog. The
/// scripts push cells, which are seen with the next window or when they ask for it. Main thread only.
/// </summary>
[LuaVisible]
public sealed partial class HexShowHelper : ICellOverlay
{
    /// <summary>Above the map's root, in world units.</summary>
    private const float Height = 0.1f;

    private static readonly PerRun<HexShowHelper> s_instance =
        new(static () => new HexShowHelper(), static overlays => overlays.Destroy());

    private readonly TerritoryOverlay _territory = new();
    private readonly SightOverlay _sight;
    private readonly FogOverlay _fog = new();
    private readonly HighlightOverlay _highlight = new("HexHighLight");
    private readonly HighlightOverlay _resHighlight = new("ResHexHighLight") { FillColor = s_resFill, EdgeColor = s_resEdge };
    private readonly BuffOverlay _buffs = new();

    /// <summary>What all layers hang under; it goes with the map's root.</summary>
    private SceneObject? _container;

    /// <summary>Whether there has been a map since the last <see cref="Destroy"/>.</summary>
    private bool _isAttached;

    /// <summary>The window of the last full drawing, and those of the two layers that may be drawn alone.</summary>
    private CellWindow _window = CellWindow.None;
    private CellWindow _territoryWindow = CellWindow.None;
    private CellWindow _sightWindow = CellWindow.None;

    /// <summary>What the next frame draws: all, territory or sight. What can't be drawn yet is tried in each frame.</summary>
    private bool _needsUpdate;
    private bool _needsTerritoryUpdate;
    private bool _needsSightUpdate;

    private HexShowHelper()
    {
        _sight = new SightOverlay(_territory);
        _highlight.FillColor = _highlight.EdgeColor = defaultHighLightColor;
    }

    public static HexShowHelper instance => s_instance.Value;

    /// <summary>Hangs the overlays under an object of the scene. Cells that were pushed before there was a map stay.</summary>
    public void Attach(SceneObject parent)
    {
        if (_container != null)
            Release();
        else
            Init();
        _container!.Transform.SetParent(parent.Transform, keepWorldPlace: false);
        _container.Transform.LocalPosition = new Vector3(0, Height, 0);
    }

    /// <summary>Forgets the cells of the old map.</summary>
    public void Release()
    {
        if (_isAttached)
            ClearCells();
    }

    /// <summary>Forgets all cells and gives the materials back.</summary>
    public void Destroy()
    {
        ClearCells();
        DestroyLayers();
        if (_container != null)
            _container.DestroyNow();
        _container = null;
        _isAttached = false;
    }

    /// <summary>Shows a window of cells; the ends are exclusive.</summary>
    /// <param name="force">Whether the last window is drawn anew.</param>
    public void UpdateRender(int min_r, int min_c, int max_r, int max_c, bool force)
    {
        _needsUpdate = _needsTerritoryUpdate = _needsSightUpdate = false;
        (var window, force) = Choose(CellWindow.Of(min_r, min_c, max_r, max_c), _window, force);
        if (!force && window == _window)
            return;

        _window = window;
        DrawTerritory(window, force, IsOn(HexShowLuaControlCase.OldLogic));
        DrawSight(window);
        DrawFog();
    }

    /// <summary>Draws owners and borders alone, and never the older way.</summary>
    public void UpdateRender_OnlyNormal(int min_r, int min_c, int max_r, int max_c, bool force)
    {
        _needsTerritoryUpdate = false;
        (var window, force) = Choose(CellWindow.Of(min_r, min_c, max_r, max_c), _territoryWindow, force);
        if (!force && window == _territoryWindow)
            return;

        DrawTerritory(window, force, isOldLogic: false);
    }

    public void UpdateRender_OnlySight(int min_r, int min_c, int max_r, int max_c, bool force)
    {
        _needsSightUpdate = false;
        (var window, force) = Choose(CellWindow.Of(min_r, min_c, max_r, max_c), _sightWindow, force);
        if (!force && window == _sightWindow)
            return;

        DrawSight(window);
    }

    /// <summary>Draws everything anew in the next frame.</summary>
    public void ForceRefrash() => _needsUpdate = true;

    public void ForceRefrash_OnlyNormal() => _needsTerritoryUpdate = true;

    public void ForceRefrash_OnlySight() => _needsSightUpdate = true;

    /// <summary>Lets highlights breathe and draws what was asked for; called once a frame.</summary>
    public void Update()
    {
        var time = Engine.Current.Clock.Time;
        _highlight.Step(time);
        _resHighlight.Step(time);
        _buffs.Step();
        if (_window.IsNone)
            return;

        var (minRow, minCol, maxRow, maxCol) = _window;
        var needsAll = _needsUpdate || (IsOn(HexShowLuaControlCase.OldLogic)
            ? _needsTerritoryUpdate || _needsSightUpdate
            : _needsTerritoryUpdate && _needsSightUpdate);
        if (needsAll)
            UpdateRender(minRow, minCol, maxRow, maxCol, force: true);
        else if (_needsTerritoryUpdate)
            UpdateRender_OnlyNormal(minRow, minCol, maxRow, maxCol, force: true);
        else if (_needsSightUpdate)
            UpdateRender_OnlySight(minRow, minCol, maxRow, maxCol, force: true);
    }

    /// <summary>Scripts may ask for a whole map. What is in view is drawn anew then, and the rest when it comes into view.</summary>
    private static (CellWindow Window, bool Force) Choose(CellWindow wanted, CellWindow present, bool force) =>
        wanted.IsTooLarge ? (present, true) : (wanted, force);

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
        // The old layers may have lost their parent with a scene.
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
        if (_isTop is { } isTop)
            SetShowTop(isTop);
        if (_needsUpdate || _needsTerritoryUpdate)
            RedrawTerritory(forced);
    }

    /// <param name="forced">The switch that tells whether the cells are looked at anew.</param>
    private void RedrawTerritory(HexShowLuaControlCase forced) =>
        DrawTerritory(_window, IsOn(forced), IsOn(HexShowLuaControlCase.OldLogic));

    /// <summary>Draws territory, or tries again in the next frame while it is hidden or without its materials.</summary>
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
