using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>
/// Generates the initial data of a game server for the open map. Each stage raises the weights of cells that must stay free, then chooses
/// randomly among the cells with the lowest weights. All random numbers come from fixed tables, so the same map and version always produce
/// the same result. Main thread only.
/// </summary>
public sealed partial class GridServerDataHelper
{
    /// <summary>
    /// The ID of the last resource state. New players start in the states with the lowest IDs, which are followed by the resource states.
    /// </summary>
    private const int LastResourceState = 10;

    private static GridServerDataHelper? s_instance;

    private readonly Dictionary<byte, StateGenerateInfo> _states = [];

    /// <summary>The version of the resource points, which is also the random seed.</summary>
    private int _resourceVersion;
    private GridSceneData? _map;

    private GridServerDataHelper()
    {
    }

    public static GridServerDataHelper instance => s_instance ??= new GridServerDataHelper();

    private static GridServerDataMgr ServerData => GridServerDataMgr.instance;

    private static ServerGenConfig Settings => ServerData._gen_config;

    private GridSceneData Map => _map ?? throw new InvalidOperationException("No map is open");

    /// <summary>
    /// Generates all data and saves it: first the server's data, then the map's resource points. Does nothing if there is no map.
    /// </summary>
    /// <param name="overwrite_flag">Whether to ignore buildings and resource points that were placed by hand. Otherwise, they are kept and
    /// their cells aren't used.</param>
    public void GenerateData(int map_id, int cfg_ver, bool overwrite_flag)
    {
        BeginGeneration(map_id, cfg_ver);
        if (_map == null)
            return;

        // A previous run that was incomplete or failed may have left states behind.
        _states.Clear();
        StepCalcState(true, overwrite_flag);
        StepCalcNpcCity(map_id, false);
        StepCalcNpcBarn(map_id);
        StepCalcPlayerPoint(map_id);
        StepCalcRes(map_id, overwrite_flag);
        StepCalcResStateBorn(map_id, cfg_ver);
        SaveData(map_id, overwrite_flag);
        _states.Clear();
    }

    /// <summary>Uses the open map and loads everything else that the generator needs. Throws if a file is damaged.</summary>
    public void AttachSceneData(int map_id)
    {
        UseOpenMap();
        ServerData.LoadFullData(map_id, _resourceVersion, null, true);
        GridBornDataMgr.instance.EnsureLoaded(map_id);
        LuaScriptMgr.Instance.DoString("require('GridScene/GridDataDefine')");
        GMapCityLuaHelper.InitConfig();
    }

    /// <summary>Uses the open map and loads its missing parts, which would otherwise be saved empty.</summary>
    private void UseOpenMap()
    {
        var maps = GridSceneDataMgr.instance;

        // If there is no map, loading its parts would create an empty map, which would then overwrite the existing files.
        if (maps.IsMapAvailable)
        {
            for (var part = 0; part <= GridSceneDataMgr.ResourcePart; part++)
                maps.EnsurePartLoaded(part);
        }

        if (_map != maps.GetData())
            _states.Clear();
        _map = maps.GetData();
    }

    private void BeginGeneration(int mapId, int resourceVersion)
    {
        _resourceVersion = resourceVersion;
        RandomUtils.InitSeed(resourceVersion);
        AttachSceneData(mapId);
    }
}
