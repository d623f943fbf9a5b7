/*
 * Builds an artificial map and times how GridServerDataHelper turns it into server data, first the
 * weight step alone and then generation with saving. Run switches the process to a temporary
 * project folder, starts Lua with stub tables and calls CreateMap. The generator receives just a
 * map id and version, so the shared state has to be ready before it is called: the Lua globals,
 * the GridSceneDataMgr and GridBornDataMgr singletons, and the working directory. The finally
 * block takes this state down again, even if a measurement throws.
 */
using GameEngine.SceneNS;

namespace Bench.tools;

/// <summary>Generates a game server's initial data for a map of 1000 × 1000 cells with eight states.</summary>
internal static class GeneratorBenchmarks
{
    private const int Size = 1000;
    private const int MapId = 1;
    private const int Version = 3;

    /// <summary>The tables and functions of the scripts that the generator needs.</summary>
    private const string ConfigScript = """
        MainLua = { RemoveRequired = function() end }
        GridSceneMgr = { GetNpcBarnConfig = function() return {} end }
        local rules, cities = {}, {}
        for _, id in ipairs({ 0, 3, 4, 5, 6, 7, 8, 9, 10, 20, 30 }) do
          rules[100 + id] = { refrash_bound = 8, num_range = { 20, 30 }, wotu_rate = 20, nanman_states = { 5 }, nanman_rate = 10,
            res_weight = { { 0, 60 }, { 1, 10 }, { 2, 10 }, { 3, 10 }, { 5, 6 }, { 7, 4 } } }
        end
        for id = 1, 80 do
          cities[id] = { city_type = 4, city_lv = 3 + id % 8, state_id = 1, sub_state = 1, link_water_area = 0, split_name = {} }
        end
        BaseData_GMapCityRes, BaseData_GMapNPCCity1, BaseData_GMapBuildBase = { Config = rules }, { Config = cities }, { Config = {} }
        for _, name in ipairs({ "BaseData_GMapCityRes", "BaseData_GMapNPCCity1", "BaseData_GMapBuildBase", "GridScene/GridDataDefine" }) do
          package.preload[name] = function() end
        end
        """;

    private static readonly GridServerDataHelper s_generator = GridServerDataHelper.instance;

    public static void Run()
    {
        var workingFolder = Environment.CurrentDirectory;
        var folder = Directory.CreateTempSubdirectory();
        using var engine = new Engine(new EngineOptions());
        try
        {
            // The current directory belongs to the whole process, and the relative paths below
            // resolve against it.
            Environment.CurrentDirectory = folder.CreateSubdirectory("project").FullName;
            Directory.CreateDirectory("Assets/Resources/Data/GridScene");
            Directory.CreateDirectory("Assets/Lua/Config");
            LuaScriptMgr.Instance.Start(null);
            // The script puts empty loaders into package.preload, so a later require of those
            // names succeeds without a file and leaves the tables defined here untouched.
            LuaScriptMgr.Instance.DoString(ConfigScript);
            CreateMap();

            // Runs once outside the measurement, so the first figure covers StepCalcState alone.
            s_generator.OnlyRefrashState(MapId, Version);
            Measure.ReportAtMost(
                "server data: weights of a million cells", Measure.Nanoseconds(() => s_generator.StepCalcState(true, true), 1, 5) / 1e6, "ms", 300);
            Measure.ReportAtMost("server data: generate and save everything", Measure.Nanoseconds(GenerateAll, 1, 3) / 1e6, "ms", 3000);
        }
        finally
        {
            // The engine is disposed only after this block, so scripts and map data are released
            // while it still exists.
            LuaScriptMgr.SafeDestroy();
            GridSceneDataMgr.instance.Release();
            // Has to precede the deletion, because Windows refuses to delete the current directory
            // of a process.
            Environment.CurrentDirectory = workingFolder;
            folder.Delete(recursive: true);
        }
    }

    private static void GenerateAll()
    {
        s_generator.GenerateData(MapId, Version, overwrite_flag: true);
        s_generator.SaveServerData(MapId, Version);
    }

    /// <summary>Creates two rows of four states. Players can start in the first three states, except around their centers.</summary>
    private static void CreateMap()
    {
        var maps = GridSceneDataMgr.instance;
        (maps.map_id, maps.cfg_version, maps.create_scene_size) = (MapId, Version, Size);
        // Parts 0 to 2 are loaded before GetData, whose result is used without a null check.
        for (var part = 0; part < 3; part++)
            maps.LoadSubData(part, null);

        var map = maps.GetData()!;
        var birthCells = GridBornDataMgr.instance;
        for (var row = 0; row < Size; row++)
        {
            for (var col = 0; col < Size; col++)
            {
                // Integer division picks the state: row 700, column 600 gives 1 + 1 * 4 + 2 = 7.
                var state = 1 + row / 500 * 4 + col / 250;
                var cell = GridSceneDefine.GetDataIDByRC(row, col);
                // The upper four bits hold the state, the lower four a band of 100 rows, from 1 to
                // 5. Row 700 in state 7 gives 7 * 16 + 3 = 115. The largest value, 8 * 16 + 5 =
                // 133, still fits a byte.
                map.grid_fullstate_dic[cell] = (byte)(state * 16 + 1 + row % 500 / 100);
                // Leaves out a disc of radius 30 (900 = 30 * 30) around the state's center, which
                // is row 250, column 125 within the state.
                if (state <= 3 && (row % 500 - 250) * (row % 500 - 250) + (col % 250 - 125) * (col % 250 - 125) > 900)
                    birthCells._data_list.Add(cell);
            }
        }

        birthCells.SaveXMLData(MapId);
        for (var id = 1; id <= 80; id++)
        {
            // Nine columns of cities: id 1 lies at row 60, column 160, and id 80 at row 860,
            // column 930, so all stay inside the map. The ids match the city table in
            // ConfigScript.
            var cell = GridSceneDefine.GetDataIDByRC(60 + id / 9 * 100, 50 + id % 9 * 110);
            map.grid_npccity_dic[id] = new GridNpcCityData { cfg_id = id, rc_index = cell, split_centers = [cell], split_owns_array = [[cell]] };
        }
    }
}
