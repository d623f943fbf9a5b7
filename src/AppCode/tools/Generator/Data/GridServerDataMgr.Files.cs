using System.Collections;
using System.Xml;
using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

// The editor's files. There is one for each map and version of its resource points.
public sealed partial class GridServerDataMgr
{
    private const string XmlPath = "Assets/Resources/Data/GridScene/GridSceneXMLData_Server_{0}_{1}.xml";
    private const string RootName = "Data";
    private const string SettingsName = "ServerGenConfig";

    /// <summary>Whether any load has started.</summary>
    public bool start_load;

    /// <summary>Whether the last load has finished, with or without a file.</summary>
    public bool loadcomplete;
    public bool load_from_xml;

    private Action? _onLoaded;
    private FrameTask? _loadTask;

    /// <summary>Stored in the file, but not used.</summary>
    private int _randomSeed;

    /// <summary>The map and version that the data belongs to; null after the data was cleared.</summary>
    private (int Map, int Version)? _loadedVersion;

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
        // Stop an earlier load, so that it doesn't add its states to the new ones.
        _loadTask?.Stop();
        loadcomplete = false;
        ClearData();
        _loadedVersion = (map_id, main_ver);
        var path = string.Format(XmlPath, map_id, main_ver);
        if (XmlFile.Read(path) is not { } document)
        {
            EndLoad();
            return;
        }

        if (_onLoaded != null)
        {
            GameLogger.Warning("GridServerData begin");
            _loadTask = CoroutineMgr.instance.StartCorountine(ReadOverFrames(document, path));
            return;
        }

        foreach (var state in ReadStates(document, path))
            _data_list[state.state_id] = state;
        EndLoad();
    }

    public void SaveXMLData(int map_id, int main_ver)
    {
        if (!loadcomplete && _loadTask is { IsDone: false })
            throw new InvalidOperationException("The data is still being read; saved now, it would lose the rest");

        var document = new XmlDocument();
        var root = document.AddChild(RootName);
        XMLUtils.setNodeAttributeInt(root, "随机种子", _randomSeed);
        _gen_config.writeToXML(document, root.AddChild(SettingsName));
        var states = root.AddChild("DataList");
        foreach (var state in _data_list.Values)
            state.writeToXML(document, states.AddChild("DataInfo"));
        XmlFile.Write(document, string.Format(XmlPath, map_id, main_ver));
        _loadedVersion = (map_id, main_ver);
    }

    /// <summary>Loads a map's file unless it is already loaded.</summary>
    internal void Hold(int map_id, int main_ver)
    {
        if (!loadcomplete || _loadedVersion != (map_id, main_ver))
            LoadFullData(map_id, main_ver, null, true);
    }

    private IEnumerator ReadOverFrames(XmlDocument document, string path)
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
        if (root[SettingsName] is { } settings)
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
