using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>
/// Makes what a game server begins with on the open map. Every stage raises the weights of cells that must stay free and then
/// draws among the light ones. All draws come from fixed tables, so the same map and version give the same result. Main thread
/// only.
/// </summary>
public sealed partial class GridServerDataHelper
{
    /// <summary>Players found their cities in the first states, then resources rule up to this one.</summary>
    private const int LastResState = 10;

    private static GridServerDataHelper? s_instance;

    private readonly Dictionary<byte, StateGenerateInfo> _states = [];

    /// <summary>The version of the resource points, and the seed.</summary>
    private int _resourceVersion;
    private GridSceneData? _map;

    private GridServerDataHelper()
    {
    }

    public static GridServerDataHelper instance => s_instance ??= new GridServerDataHelper();

    private static GridServerDataMgr Server => GridServerDataMgr.instance;

    private static ServerGenConfig Settings => Server._gen_config;

    private GridSceneData Map => _map ?? throw new InvalidOperationException("No map is open");

    /// <summary>Makes everything anew and saves it, if there is a map: the server's data, then the map's resource points.</summary>
    /// <param name="overwrite_flag">Whether to drop what was placed by hand; else it stays and keeps its cells free.</param>
    public void GenerateData(int map_id, int cfg_ver, bool overwrite_flag)
    {
        Begin(map_id, cfg_ver);
        if (_map == null)
            return;

        // A partial run or a broken one leaves its states.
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

    /// <summary>Takes the open map and loads what the generator needs besides. What is damaged is thrown.</summary>
    public void AttachSceneData(int map_id)
    {
        TakeMap();
        Server.LoadFullData(map_id, _resourceVersion, null, true);
        GridBornDataMgr.instance.Hold(map_id);
        LuaScriptMgr.Instance.DoString("require('GridScene/GridDataDefine')");
        GMapCityLuaHelper.InitConfig();
    }

    /// <summary>Takes the open map with all its parts: one that was missing now would be saved empty.</summary>
    private void TakeMap()
    {
        var maps = GridSceneDataMgr.instance;

        // Without a map they would begin an empty one, to be saved over what is there.
        if (maps.HasMap)
        {
            for (var part = 0; part <= GridSceneDataMgr.ResPart; part++)
                maps.NeedPart(part);
        }

        if (_map != maps.GetData())
            _states.Clear();
        _map = maps.GetData();
    }

    private void Begin(int map_id, int cfg_ver)
    {
        _resourceVersion = cfg_ver;
        RandomUtils.InitSeed(cfg_ver);
        AttachSceneData(map_id);
    }
}
