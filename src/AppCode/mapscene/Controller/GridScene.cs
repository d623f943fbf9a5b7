namespace GameEngine.SceneNS;

/// <summary>
/// The world map as the scripts drive it: they open a map, move the look point and choose the season. Main thread only.
/// </summary>
[LuaVisible]
public sealed partial class GridScene
{
    /// <summary>Whether the map comes from the editor's files, of which only the part that is seen is loaded.</summary>
    public bool EDITOR_USE;

    /// <summary>Whether rivers are objects on the ground instead of a part of it.</summary>
    public bool USE_RIVER_EX;

    /// <summary>How many mountains and trees the next terrain shows: 0, 1, or 2 for all.</summary>
    public int TERRAIN_OBJ_LEVEL = 2;

    private static readonly PerRun<GridScene> s_instance = new(static () => new GridScene(), static scene => scene.Destroy());

    private int _mapId;
    private int _resourceVersion;

    /// <summary>Drawn from the first opening until <see cref="Destroy"/>, one map after the other.</summary>
    private GridTerrain? _terrain;

    private GridScene() => DNLightMgr.Init();

    public static GridScene instance => s_instance.Value;

    /// <summary>Whether the map is shown. It stays so while another map loads, and after <see cref="Destroy"/>.</summary>
    public bool is_open { get; private set; }

    public int GetMapID() => _mapId;

    public int GetResCfgVer() => _resourceVersion;

    /// <summary>Hides the map and keeps it for the next opening. One that still loads is not shown when it is ready.</summary>
    public void Close()
    {
        _isWanted = false;
        is_open = false;
        _terrain?.SetActive(false);
    }

    /// <summary>Gives back all that belongs to the map.</summary>
    public void Destroy()
    {
        ReleaseMap();

        // A map that was asked for while this one left is given up, too.
        _isWanted = false;
        _terrain?.Destroy();
        _terrain = null;
        HexShowHelper.instance.Destroy();
        (_mapId, _resourceVersion) = (0, 0);
        GridObjResHelper.instance.Destroy();
    }

    /// <summary>Empties the view for another map.</summary>
    private void ReleaseMap()
    {
        _isReleasing = _isOldMapLeft = true;
        _isTerrainCurrent = false;
        try
        {
            GridSceneScale.instance.Stop();

            // The terrain tells the scripts what leaves, and they may ask for the old map's data.
            _terrain?.Release();
        }
        finally
        {
            _isReleasing = false;
        }

        GridSceneDataMgr.instance.Release();
        HexShowHelper.instance.Release();
        ForgetWindow();
        _isOldMapLeft = false;
    }
}
