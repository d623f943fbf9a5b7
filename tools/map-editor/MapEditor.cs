using GameEngine.ResNS;
using GameEngine.UpdateSys;
using LuaInterface;

/// <summary>
/// A map of the project in the working folder, open without a window. The managers of the map's data work on it until it is
/// disposed.
/// </summary>
internal sealed class MapEditor : IDisposable
{
    private readonly DirectoryInfo _settings = Directory.CreateTempSubdirectory("vorhal-editor");
    private readonly GridSceneDataMgr _data = GridSceneDataMgr.instance;
    private readonly Engine _engine;

    /// <param name="version">The version of the map's resource points.</param>
    /// <param name="size">Cells a side, if the map is new.</param>
    public MapEditor(int map = 0, int version = 0, int size = 1000)
    {
        var package = Environment.GetEnvironmentVariable("VORHAL_PACKAGE")
            ?? throw new InvalidOperationException("./edit runs this, and names the game's package.");
        _engine = new Engine(new EngineOptions
        {
            Window = new HeadlessWindow(),
            Folders = new AppFolders(_settings.FullName, package, _settings.FullName),
        });
        _engine.Settings.Set("cliff_map_id", map.ToString());
        _engine.Settings.Set("lua_console_sources", Path.GetFullPath(ProjectScripts.Folder) + "/");
        StartScripts();
        Open(map, version, size);
    }

    public GridSceneData Map => _data.GetData()!;

    /// <summary>Writes the map's files: the editor's, from which it is opened again, and the game's.</summary>
    public void Save()
    {
        _data.SaveXMLData(false);
        _data.SaveFullData();
    }

    public void Dispose()
    {
        GridScene.instance.Close();
        LuaScriptMgr.SafeDestroy();
        LuaLoader.Packages.Clear();
        _engine.Dispose();
        _settings.Delete(recursive: true);
    }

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

    private void Open(int map, int version, int size)
    {
        GridScene.instance.EDITOR_USE = true;
        _data.create_scene_size = size;
        GridScene.instance.Open(map, version, null);
        RunUntil(() => _data.loadcompletes[0]);
        _data.LoadSubData(1, null);
        _data.LoadSubData(2, null);
        GridMultimapDataMgr.instance.LoadFullData(null, true);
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
