using System.Xml;
using GameEngine.ResNS;
using GameEngine.UpdateSys;
using LuaInterface;

/// <summary>Edits a map without opening a window. The working folder must be a project.</summary>
/// <remarks>The map data managers work on this map until the editor is disposed.</remarks>
internal sealed partial class MapEditor : IDisposable
{
    /// <summary>The minimum size, since states are stored in this many blocks per side.</summary>
    private const int MinSize = GridSceneDefine.logic_default_rc_cnt;
    private const int MaxSize = GridSceneDefine.RENDER_ID_TRANS;

    /// <summary>
    /// The clouds at the border cover whole blocks, so there would be land behind them if the last block were incomplete.
    /// </summary>
    private const int SizeStep = GridSceneDefine.obj_update_rc;

    /// <summary>No file has this id, so all parts of the map start empty.</summary>
    private const int NewMap = -1;

    private readonly DirectoryInfo _settings = Directory.CreateTempSubdirectory("vorhal-editor");
    private readonly EditorLog _log = new();
    private readonly GridSceneDataMgr _data = GridSceneDataMgr.instance;
    private readonly Engine _engine;

    /// <summary>The cities when the map was last opened or saved. The game's files only contain their positions, not their territory.</summary>
    private string _savedCities = "";

    /// <param name="version">The version of the map's resource points.</param>
    /// <param name="size">
    /// Cells per side, a multiple of 10. Creates a new, empty map of this size; the old files remain until <see cref="Save"/>.
    /// </param>
    public MapEditor(int map = 0, int version = 0, int? size = null)
    {
        CheckNumber(map);
        if (size is < MinSize or > MaxSize || size % SizeStep > 0)
            throw new MapException($"A map can't have {size} cells per side, only a multiple of {SizeStep} from {MinSize} to {MaxSize}.");
        if (size == null)
            MapFiles.EnsureExists(map, version);

        var package = Environment.GetEnvironmentVariable("VORHAL_PACKAGE")
            ?? throw new InvalidOperationException("VORHAL_PACKAGE isn't set. Run map scripts with ./edit.");
        _engine = new Engine(new EngineOptions
        {
            Window = new HeadlessWindow(),
            Folders = new AppFolders(_settings.FullName, package, _settings.FullName),
        });
        UseCliffList(map);
        _engine.Settings.Set("lua_console_sources", Path.GetFullPath(ProjectScripts.Folder) + "/");
        StartScripts();
        Open(map, version, size);
    }

    public GridSceneData Map => _data.GetData()!;

    /// <summary>
    /// Copies the saved files of the map to another map number, and opens the copy. Immediately overwrites a map with that number.
    /// </summary>
    /// <param name="more">Cells to add on each side, a multiple of 10.</param>
    public void CopyTo(int map, int more = 0)
    {
        CheckNumber(map);
        var (old, from) = (Map, _data.map_id);
        if (!IsSaved())
            throw new MapException($"Map {from} has unsaved changes, which the copy would lack: call editor.Save() first. Nothing was changed.");

        _data.CloneData(map, from, more);
        if (Map == old)
            throw new MapException($"Map {map} was not created. Nothing was changed.");

        if (File.Exists(MapFiles.PathOf(MapFiles.Resources, from, _data.cfg_version)))
            _data.CloneSubData(from, MapFiles.Resources, more);
        UseCliffList(map);
        Map.save_all_start_list();
        _savedCities = DescribeCities();
    }

    /// <summary>Saves the map as XML files for the editor and as binary files for the game. Prints a summary.</summary>
    public void Save()
    {
        if (Map.grid_npccity_dic.Values.GroupBy(static city => city.rc_index).FirstOrDefault(static cities => cities.Count() > 1) is { } shared)
        {
            throw new MapException(
                $"Cities {string.Join(" and ", shared.Select(static city => city.cfg_id))} are on the same cell, {Name(shared.Key)}. Nothing was saved.");
        }

        if (Map.camera_data.GetValidationError() is { } error)
            throw new MapException($"The game rejects this camera_data: {error}. Nothing was saved.");

        if (Map.VisibleAreaLimits == null)
            Map.CloseBorder();
        BuildBridges();
        DropRemovedCities();
        var errors = _log.ErrorCount;
        _data.SaveXMLData(false);
        _data.SaveFullData();
        if (_log.ErrorCount > errors)
            throw new MapException("Not all of the map was saved.");
        _savedCities = DescribeCities();
        Report();
    }

    public void Dispose()
    {
        if (!IsSaved())
            Console.WriteLine($"Map {_data.map_id} has unsaved changes. To save them, call editor.Save().");
        GridScene.instance.Close();
        LuaScriptMgr.SafeDestroy();
        LuaLoader.Packages.Clear();
        _engine.Dispose();
        _log.Dispose();
        _settings.Delete(recursive: true);
    }

    private static void CheckNumber(int map)
    {
        if (map < 0)
            throw new MapException($"There is no map {map}: map numbers start at 0.");
    }

    private void UseCliffList(int map) => _engine.Settings.Set("cliff_map_id", map.ToString());

    private void StartScripts()
    {
        GameVersionMgr.Instance.InitLoadVersion("");
        GameVersionMgr.Instance.MarkLoadDone();
        LuaLoader.Packages.Add(new ProjectScripts());
        LuaResMgr.instance.InitPackagesInfo([], null);
        var areLoaded = false;
        LuaResMgr.instance.handleLuaAsset(() => areLoaded = true);
        RunUntil(() => areLoaded);

        LuaScriptMgr.Instance.Start(null);
        LuaScriptMgr.Instance.DoFile("GameScript/MainLua");
    }

    private void Open(int map, int version, int? size)
    {
        GridScene.instance.EDITOR_USE = true;
        _data.create_scene_size = size ?? 0;
        GridScene.instance.Open(size == null ? map : NewMap, version, null);
        RunUntil(() => _data.loadcompletes[0]);
        for (var part = 0; part < MapFiles.Parts; part++)
        {
            if (!IsRead(part))
                throw new MapException($"{MapFiles.PathOf(part, map, version)} can't be read. Nothing was changed.");
        }

        if (size != null)
            MapCameraSettings.ApplyTo(Map);
        _data.map_id = map;
        GridMultimapDataMgr.instance.LoadFullData(null, true);
        _savedCities = DescribeCities();
    }

    private bool IsRead(int part)
    {
        if (part == 0)
            return _data.GetData() != null;

        // For a damaged file, the callback isn't called.
        var isRead = false;
        _data.LoadSubData(part, () => isRead = true);
        return isRead;
    }

    private bool IsSaved()
    {
        DropRemovedCities();
        return DescribeCities() == _savedCities && Enumerable.Range(0, MapFiles.Parts).All(IsSaved);
    }

    private bool IsSaved(int part)
    {
        var file = MapFiles.GamePathOf(part, _data.map_id, _data.cfg_version);
        return File.Exists(file)
            ? File.ReadAllBytes(file).AsSpan().SequenceEqual(Map.WriteFullData(part))
            : part == MapFiles.Resources && Map.grid_res_dic.Count == 0;
    }

    private string DescribeCities()
    {
        var document = new XmlDocument();
        var cities = document.CreateElement("cities");
        foreach (var city in Map.grid_npccity_dic.Values)
            city.writeToXML((XmlElement)cities.AppendChild(document.CreateElement("city"))!);
        return cities.OuterXml;
    }

    /// <summary>
    /// Removes cities from the blocks if they were removed or moved in the city list, because the binary file is written from the blocks.
    /// </summary>
    private void DropRemovedCities()
    {
        foreach (var block in Map.grid_rc_npccity_dic.Values)
        {
            foreach (var (cell, city) in block)
            {
                if (Map.grid_npccity_dic.GetValueOrDefault(city)?.rc_index != cell)
                    block.Remove(cell);
            }
        }
    }

    private void RunUntil(Func<bool> isDone)
    {
        while (!isDone())
        {
            _engine.RunFrame();
            ResManager.Instance.Update();
        }
    }
}
