using System.Collections;
using System.Xml;
using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>
/// The initial data of a game server for one map: the cells, starting positions, resource points and buildings of each state. The generator
/// creates this data, and the exporters write it for the server. Main thread only.
/// </summary>
public sealed partial class GridServerDataMgr
{
    /// <summary>{0} is the ID of the map, {1} the version of its resource points.</summary>
    private const string XmlPathFormat = "Assets/Resources/Data/GridScene/GridSceneXMLData_Server_{0}_{1}.xml";
    private const string RootName = "Data";
    private const string SettingsElement = "ServerGenConfig";

    private static GridServerDataMgr? s_instance;

    /// <summary>The settings of the generator. Each file contains them, so loading one replaces them.</summary>
    public readonly ServerGenConfig _gen_config = new();

    /// <summary>The data of each state by its ID.</summary>
    public readonly Dictionary<byte, GridStateData> _data_list = [];

    /// <summary>Set by the first load and never reset.</summary>
    public bool start_load;

    /// <summary>Whether the last load has finished, with or without a file.</summary>
    public bool loadcomplete;

    public bool load_from_xml;
    private Action? _onLoaded;
    private Coroutine? _loadCoroutine;

    /// <summary>Stored in the file, but not used.</summary>
    private int _randomSeed;

    /// <summary>The map and version that the data belongs to; null after the data was cleared.</summary>
    private (int Map, int Version)? _loadedVersion;

    private GridServerDataMgr()
    {
    }

    public static GridServerDataMgr instance => s_instance ??= new GridServerDataMgr();

    /// <summary>Removes all states, but keeps the settings.</summary>
    public void ClearData()
    {
        _data_list.Clear();
        _loadedVersion = null;
    }

    public void SetStateRCList(byte state_id, ReadOnlySpan<int> rc_list) => GetOrAddState(state_id).rc_list = [.. rc_list];

    /// <summary>Replaces the players' starting positions in a state.</summary>
    public void SetPlayerPointList(byte state_id, List<int> point_list, GridSceneData scene_data)
    {
        var players = GetOrAddState(state_id).player_list;
        players.Clear();
        foreach (var cell in point_list)
        {
            GridSceneDefine.GetRC(cell, out var row, out var col);
            scene_data.GetSubStateByRC(row, col, out _, out var subState);
            players[cell] = new GridBuildServerData(cell, state_id, subState, GridBuildServerData.PlayerType, 0, 0);
        }
    }

    /// <summary>Adds resource points to a state. They replace existing resource points and buildings on the same cells.</summary>
    public void SetResPointList(byte state_id, IEnumerable<ResInfo> res_list)
    {
        var builds = GetOrAddState(state_id).build_list;
        foreach (var point in res_list)
        {
            builds[point.rc_index] = new GridBuildServerData(
                point.rc_index, state_id, 0, GridBuildServerData.ResType, point.res_type, point.res_lv);
        }
    }

    /// <summary>Adds each building to the state that its cell belongs to on the open map.</summary>
    /// <param name="build_info_list">The buildings by RC index.</param>
    public void SetBuildPointList(Dictionary<int, GridBuildInfo> build_info_list)
    {
        foreach (var build in ConvertBuildInfoList(build_info_list))
        {
            GridSceneDefine.GetRC(build.rc_index, out var row, out var col);
            GridScene.instance.GetRCState(row, col, out var state, out _);
            GetOrAddState((byte)state).build_list[build.rc_index] = new GridBuildServerData(
                build.rc_index, (byte)state, 0, build.main_type, build.sub_type, build.level);
        }
    }

    public List<BuildInfo> ConvertBuildInfoList(Dictionary<int, GridBuildInfo> build_info_list) =>
        [.. build_info_list.Select(static build => new BuildInfo(build.Key, build.Value.main_type, build.Value.sub_type, build.Value.level))];

    /// <summary>
    /// Loads a file. With a callback, one state is loaded per frame, otherwise everything at once. Throws if the file is malformed.
    /// </summary>
    /// <param name="loadFromXML">If false, nothing is loaded, because there is no other format.</param>
    public void LoadFullData(int map_id, int main_ver, Action? loadcallback, bool loadFromXML)
    {
        start_load = true;
        _onLoaded = loadcallback;
        if (loadFromXML)
            LoadXMLData(map_id, main_ver);
    }

    public void LoadXMLData(int map_id, int main_ver)
    {
        load_from_xml = true;
        initFormXML(map_id, main_ver);
    }

    /// <summary>Loads a map's file. If there is no file, the data is empty.</summary>
    public void initFormXML(int map_id, int main_ver)
    {
        // Stop an earlier load so that it doesn't add its states to the new ones.
        _loadCoroutine?.Stop();
        loadcomplete = false;
        ClearData();
        _loadedVersion = (map_id, main_ver);
        var path = string.Format(XmlPathFormat, map_id, main_ver);
        if (XmlFile.ReadIfExists(path) is not { } document)
        {
            EndLoad();
            return;
        }

        if (_onLoaded != null)
        {
            GameLogger.Warning("GridServerData begin");
            _loadCoroutine = CoroutineMgr.instance.StartCorountine(ReadStatesOverFrames(document, path));
            return;
        }

        foreach (var state in ReadStates(document, path))
            _data_list[state.state_id] = state;
        EndLoad();
    }

    public void SaveXMLData(int map_id, int main_ver)
    {
        if (!loadcomplete && _loadCoroutine is { IsDone: false })
            throw new InvalidOperationException("The data can't be saved before it is completely loaded");

        var document = new XmlDocument();
        var root = document.AddChild(RootName);
        XMLUtils.setNodeAttributeInt(root, "随机种子", _randomSeed);
        _gen_config.writeToXML(document, root.AddChild(SettingsElement));
        var states = root.AddChild("DataList");
        foreach (var state in _data_list.Values)
            state.writeToXML(document, states.AddChild("DataInfo"));
        XmlFile.Write(document, string.Format(XmlPathFormat, map_id, main_ver));
        _loadedVersion = (map_id, main_ver);
    }

    /// <summary>Loads a map's file unless it is already loaded.</summary>
    internal void EnsureLoaded(int mapId, int resourceVersion)
    {
        if (!loadcomplete || _loadedVersion != (mapId, resourceVersion))
            LoadFullData(mapId, resourceVersion, null, true);
    }

    private GridStateData GetOrAddState(byte stateId)
    {
        var state = _data_list.GetOrAdd(stateId);
        state.state_id = stateId;
        return state;
    }

    private IEnumerator ReadStatesOverFrames(XmlDocument document, string path)
    {
        foreach (var state in ReadStates(document, path))
        {
            _data_list[state.state_id] = state;
            yield return null;
        }

        EndLoad();
        GameLogger.Warning("Data end");
        yield return null;
    }

    /// <summary>
    /// Reads the seed and the settings, then returns the states one by one. In old files, the states are directly below the root.
    /// </summary>
    private IEnumerable<GridStateData> ReadStates(XmlDocument document, string path)
    {
        var root = document[RootName] ?? throw new XmlException($"No {RootName} in {path}");
        _randomSeed = XMLUtils.getNodeAttributeInt(root, "随机种子", 0);
        if (root[SettingsElement] is { } settings)
            _gen_config.readFromXML(settings);

        var list = root["DataList"];
        foreach (var element in (list ?? root).Entries())
        {
            var state = new GridStateData();
            state.readFromXML(element);
            yield return state;
        }

        if (list == null)
            GameLogger.Error("文件格式自动转化成新模板:{0}", path);
    }

    private void EndLoad()
    {
        loadcomplete = true;
        _onLoaded?.Invoke();
    }
}

/// <summary>A building of the map. Its subtype starts at 0.</summary>
public readonly record struct BuildInfo(int rc_index, byte main_type, byte sub_type, byte level);
