namespace GameEngine.SceneNS;

/// <summary>
/// The world map. Scripts use it to open a map, move the look point and set the season. Main thread only.
/// </summary>
[LuaVisible]
public sealed partial class GridScene
{
    /// <summary>Whether the map is loaded from the editor's files. Only the part for rendering is required then.</summary>
    public bool EDITOR_USE;

    /// <summary>Whether rivers are separate objects instead of textures of the ground.</summary>
    public bool USE_RIVER_EX;

    /// <summary>
    /// Amount of decoration on the next terrain: 0 for mountains only, 1 for half of the other objects as well, 2 for all.
    /// </summary>
    public int TERRAIN_OBJ_LEVEL = 2;

    private static readonly PerRun<GridScene> s_instance = new(static () => new GridScene(), static scene => scene.Destroy());

    private int _mapId;
    private int _resourceVersion;

    /// <summary>Created for the first map and reused by later ones until <see cref="Destroy"/>.</summary>
    private GridTerrain? _terrain;

    private GridScene() => DNLightMgr.Init();

    public static GridScene instance => s_instance.Value;

    /// <summary>Whether a map is shown. Stays true while another map loads and after <see cref="Destroy"/>.</summary>
    public bool is_open { get; private set; }

    public int GetMapID() => _mapId;

    public int GetResCfgVer() => _resourceVersion;

    /// <summary>Hides the map but keeps it in memory. A map that is still loading won't be shown.</summary>
    public void Close()
    {
        _isOpenRequested = false;
        is_open = false;
        _terrain?.SetActive(false);
    }

    /// <summary>Releases everything that belongs to the map.</summary>
    public void Destroy()
    {
        ReleaseMap();

        // A callback during the release may have requested another map.
        _isOpenRequested = false;
        _terrain?.Destroy();
        _terrain = null;
        HexShowHelper.instance.Destroy();
        (_mapId, _resourceVersion) = (0, 0);
        GridObjResHelper.instance.Destroy();
    }

    /// <summary>Releases the current map's data and objects, but keeps the terrain for the next map.</summary>
    private void ReleaseMap()
    {
        _isReleasing = _isReleaseIncomplete = true;
        _isTerrainCurrent = false;
        try
        {
            GridSceneScale.instance.Stop();

            // The terrain comes first, because it notifies the scripts of everything it removes, and they may query the old map's data.
            _terrain?.Release();
        }
        finally
        {
            _isReleasing = false;
        }

        GridSceneDataMgr.instance.Release();
        HexShowHelper.instance.Release();
        ForgetWindow();
        _isReleaseIncomplete = false;
    }
}
