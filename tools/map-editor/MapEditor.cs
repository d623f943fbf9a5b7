using GameEngine.ResNS;
using GameEngine.UpdateSys;
using LuaInterface;

/// <summary>
/// A map of the project in the working folder, open without a window. The managers of the map's data work on it until it is
/// disposed.
/// </summary>
internal sealed class MapEditor : IDisposable
{
    /// <summary>The game's numbers of each <see cref="Ground"/>.</summary>
    private static readonly int[] s_kinds = [3, 0, 5, 2];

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

    /// <summary>Paints a square by its corners: the lowest ground fills it, others lie on it and cover their own corners.</summary>
    /// <param name="groundAt">Tells the ground at a row and column.</param>
    public void Paint(int row, int column, Func<int, int, Ground> groundAt)
    {
        Ground[] corners = [groundAt(row, column), groundAt(row, column + 1), groundAt(row + 1, column), groundAt(row + 1, column + 1)];
        var layers = new byte[8];
        foreach (var (place, ground) in corners.Distinct().Order().Index())
            layers[place] = (byte)(s_kinds[(int)ground] * 32 + Enumerable.Range(0, 4).Sum(i => corners[i] >= ground ? 1 << i : 0));
        Map.SetRenderData(row, column, GridLayerData.CreateByUZipCode(BitConverter.ToUInt64(layers)));
    }

    /// <summary>Writes the map's files: the editor's, from which it is opened again, and the game's.</summary>
    public void Save()
    {
        if (Map.r_limit_arr == null)
            Map.CloseBorder();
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
