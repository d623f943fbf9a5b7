using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>Holds the open map and loads its three parts. Main thread only.</summary>
public sealed partial class GridSceneDataMgr
{
    // The parts of a map: the visible part, the states with the cities, and the resource points.
    internal const int RenderPart = 0;
    internal const int LogicPart = 1;
    internal const int ResourcePart = 2;

    private const int PartCount = 3;

    private static readonly string[] s_partNames = ["Render", "Logic", "Res"];
    private static GridSceneDataMgr? s_instance;

    /// <summary>Whether loading of each part has started.</summary>
    public readonly bool[] start_loads = new bool[PartCount];

    /// <summary>Whether loading of each part has finished, successfully or not.</summary>
    public readonly bool[] loadcompletes = new bool[PartCount];
    public bool load_from_xml;

    /// <summary>Width and height in cells of a new map, which is created if there is no XML file.</summary>
    public int create_scene_size = 1000;

    /// <summary>The ID of the map, which is part of its file names unless it is 0.</summary>
    public int map_id;

    /// <summary>The version of the resource points.</summary>
    public int cfg_version;

    /// <summary>Whether the content of each part is loaded. Parts without content aren't saved.</summary>
    private readonly bool[] _isPartLoaded = new bool[PartCount];
    private readonly DataFileLoader[] _loaders = [new(), new(), new()];
    private Action? _onLoaded;
    private GridSceneData? _map;

    /// <summary>
    /// Makes the map available for path searches once its states and its size are loaded. The size is in the visible part.
    /// </summary>
    private GridSceneDataMgr() =>
        HexPathFinder.MapSource = () => loadcompletes[RenderPart] && loadcompletes[LogicPart] ? _map : null;

    public static GridSceneDataMgr instance => s_instance ??= new GridSceneDataMgr();

    /// <summary>Null until the first part is loaded.</summary>
    public GridSceneData? GetData() => _map;

    /// <summary>Loads all parts of the map from binary files, or only the visible part from its XML file.</summary>
    /// <param name="loadcallback">Invoked once all parts are loaded or missing. If a part is damaged, it may never be invoked.</param>
    public void LoadFullData(Action? loadcallback, bool loadFromXML)
    {
        GridSceneData.editor_use = loadFromXML;
        if (loadFromXML)
        {
            LoadSubData(RenderPart, loadcallback);
            return;
        }

        _onLoaded = loadcallback;
        LoadBinData();
    }

    public void LoadBinData()
    {
        load_from_xml = false;
        Array.Fill(start_loads, true);
        Array.Fill(loadcompletes, false);
        for (var part = 0; part < PartCount; part++)
            RequestPart(part);
    }

    /// <summary>Loads a single part and keeps the others.</summary>
    public void LoadSubBinData(int sub_type, Action? loadcallback)
    {
        GridSceneData.editor_use = false;
        _onLoaded = loadcallback;
        load_from_xml = false;
        start_loads[sub_type] = true;
        Array.Fill(loadcompletes, true);
        loadcompletes[sub_type] = false;
        RequestPart(sub_type);
    }

    /// <summary>Closes the map and ignores the results of pending loads.</summary>
    public void Release()
    {
        Array.ForEach(_loaders, static loader => loader.Cancel());
        Array.Clear(start_loads);
        Array.Clear(loadcompletes);
        Array.Clear(_isPartLoaded);
        Array.Clear(_isPartEditable);
        _map = null;
        HexPathFinder.ParseData();      // the path finder references the map, too
    }

    /// <summary>Saves the binary files of all loaded parts.</summary>
    public void SaveFullData()
    {
        for (var part = 0; part < PartCount; part++)
        {
            if (!CanSave(part))
                continue;

            DataFile.Save(GetBinaryPath(map_id, part), _map!.WriteFullData(part));
            if (part == RenderPart)
                _map.save_all_start_list();
        }
    }

    public void ClearResData() => _map?.ClearResData();

    private void RequestPart(int part)
    {
        var path = GetPartPath("ParamData", map_id, part) + ".assetbundle";
        _loaders[part].LoadBinary(path, asset => OnBinaryFileLoaded(part, path, asset as TextAsset));
    }

    private bool CanSave(int part)
    {
        if (part == RenderPart && _isPartLoaded[part] && _map!.camera_data.GetValidationError() is { } error)
        {
            GameLogger.Error("The terrain of map {0} can't be saved, because its camera_data is invalid: {1}", map_id, error);
            return false;
        }

        // The file format of the states depends on the map's size, which only the visible part contains.
        if (part != LogicPart || !_isPartLoaded[LogicPart] || _isPartLoaded[RenderPart])
            return _isPartLoaded[part];

        GameLogger.Error("The states of map {0} can't be saved before its terrain is loaded", map_id);
        return false;
    }

    private string GetBinaryPath(int mapId, int part) => $"Assets/Resources/{GetPartPath("ParamData", mapId, part)}.bytes";

    /// <summary>Returns the path of a part's file without the extension. Each version of the resource points has its own file.</summary>
    private string GetPartPath(string formatName, int mapId, int part)
    {
        var name = $"Data/GridScene/GridScene{formatName}_{s_partNames[part]}";
        if (mapId == 0)
            return name;
        return part == ResourcePart ? $"{name}_{mapId}_{cfg_version}" : $"{name}_{mapId}";
    }

    private void OnBinaryFileLoaded(int part, string bundlePath, TextAsset? asset)
    {
        loadcompletes[part] = true;
        if (asset != null)
        {
            _map ??= new GridSceneData();
            _isPartEditable[part] = false;
            _isPartLoaded[part] = _map.ReadFullData(part, bundlePath, asset.Bytes);
            if (!_isPartLoaded[part])
                return;
        }

        InvokeCallbackIfComplete();
    }

    private void InvokeCallbackIfComplete()
    {
        if (!loadcompletes.Contains(false))
            _onLoaded?.Invoke();
    }
}
