using GameEngine.ResNS;
using GameEngine.Utils;
using Plugins.Utils;

namespace GameEngine.SceneNS;

/// <summary>Holds the open map and loads its three parts. Main thread only.</summary>
public sealed partial class GridSceneDataMgr
{
    // The parts: what is seen, states with their cities, resource points.
    internal const int RenderPart = 0;
    internal const int LogicPart = 1;
    internal const int ResPart = 2;

    private const int Parts = 3;

    private static readonly string[] s_partNames = ["Render", "Logic", "Res"];
    private static GridSceneDataMgr? s_instance;

    /// <summary>Whether a part was asked for.</summary>
    public readonly bool[] start_loads = new bool[Parts];

    /// <summary>Whether a part's load has ended, well or not.</summary>
    public readonly bool[] loadcompletes = new bool[Parts];
    public bool load_from_xml;

    /// <summary>Cells a side of a map that is made because the editor has no file of it.</summary>
    public int create_scene_size = 1000;

    /// <summary>0 stands for the files without an id in their names.</summary>
    public int map_id;

    /// <summary>The version of the resource points.</summary>
    public int cfg_version;

    /// <summary>Whether the map holds the content of a part; only such parts are saved.</summary>
    private readonly bool[] _isHeld = new bool[Parts];
    private Action? _onLoaded;
    private GridSceneData? _map;

    /// <summary>By part: what arrives for an older load is dropped.</summary>
    private readonly int[] _loadCounts = new int[Parts];

    /// <summary>Armies find their ways on this map once its states and, with its ground, its size are there.</summary>
    private GridSceneDataMgr() =>
        HexPathFinder.MapSource = () => loadcompletes[RenderPart] && loadcompletes[LogicPart] ? _map : null;

    public static GridSceneDataMgr instance => s_instance ??= new GridSceneDataMgr();

    /// <summary>None before the first part has arrived.</summary>
    public GridSceneData? GetData() => _map;

    /// <summary>Loads all parts of the map; from the editor's files only the first.</summary>
    /// <param name="loadcallback">Called when the last part is there or known to be missing, but not for a damaged one.</param>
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
        for (var part = 0; part < Parts; part++)
            RequestPart(part);
    }

    /// <summary>Loads one part and leaves the others as they are.</summary>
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

    /// <summary>Drops the map, and the parts that are still on their way.</summary>
    public void Release()
    {
        for (var part = 0; part < Parts; part++)
            _loadCounts[part]++;
        Array.Clear(start_loads);
        Array.Clear(loadcompletes);
        Array.Clear(_isHeld);
        Array.Clear(_isEditable);
        _map = null;
        HexPathFinder.ParseData();      // it holds the map, too
    }

    /// <summary>Writes the files of all parts that were read.</summary>
    public void SaveFullData()
    {
        for (var part = 0; part < Parts; part++)
        {
            if (!CanSave(part))
                continue;

            FileUtils.CreateBinFile(BinPathOf(map_id, part), _map!.WriteFullData(part));
            if (part == RenderPart)
                _map.save_all_start_list();
        }
    }

    public void ClearResData() => _map?.ClearResData();

    private void RequestPart(int part)
    {
        var load = ++_loadCounts[part];
        var name = NameOf("ParamData", map_id, part) + ".assetbundle";
        ResManager.Instance.SimLoadRes(name, asset =>
        {
            if (load == _loadCounts[part])
                ReadBin(part, name, asset as TextAsset);
        });
    }

    private bool CanSave(int part)
    {
        if (part == RenderPart && _isHeld[part] && _map!.camera_data.FindFault() is { } fault)
        {
            GameLogger.Error("The ground of map {0} can't be saved with its camera_data: {1}", map_id, fault);
            return false;
        }

        // States need the map's size, which only the part that is seen tells.
        if (part != LogicPart || !_isHeld[LogicPart] || _isHeld[RenderPart])
            return _isHeld[part];

        GameLogger.Error("The states of map {0} can't be saved before its ground is read", map_id);
        return false;
    }

    private string BinPathOf(int id, int part) => $"Assets/Resources/{NameOf("ParamData", id, part)}.bytes";

    /// <summary>The map's versions of the resource points have files of their own.</summary>
    private string NameOf(string form, int id, int part)
    {
        var name = $"Data/GridScene/GridScene{form}_{s_partNames[part]}";
        if (id == 0)
            return name;
        return part == ResPart ? $"{name}_{id}_{cfg_version}" : $"{name}_{id}";
    }

    private void ReadBin(int data_type, string name, TextAsset? asset)
    {
        loadcompletes[data_type] = true;
        if (asset != null)
        {
            _map ??= new GridSceneData();
            _isEditable[data_type] = false;
            _isHeld[data_type] = _map.ReadFullData(data_type, name, asset.Bytes);
            if (!_isHeld[data_type])
                return;
        }

        TellIfComplete();
    }

    private void TellIfComplete()
    {
        if (!loadcompletes.Contains(false))
            _onLoaded?.Invoke();
    }
}
