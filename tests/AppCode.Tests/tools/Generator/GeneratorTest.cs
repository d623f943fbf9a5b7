using System.Xml;
using AppCode.Tests.tools.MapEditor;
using GameEngine.SceneNS;

namespace AppCode.Tests.tools.Generator;

/// <summary>
/// Base of tests with a map of two states, which are separated by water. Players start in state 1 and conquer state 4 later.
/// </summary>
public abstract class GeneratorTest : ProjectTest
{
    private protected const int MapId = 1;
    private protected const int Version = 3;
    private protected const int Size = 200;

    private const int FirstWater = 98;
    private const int LastWater = 101;

    protected GeneratorTest()
    {
        Package["GridDataDefine.lua"] = "";
        Package["BaseData_GMapBuildBase.lua"] = """
            BaseData_GMapBuildBase = { Config = {
              { main_type = 4, sub_type = 2, own_range = 3 }, { main_type = 2, sub_type = 1, own_range = 1 },
              { main_type = 8, sub_type = 3, own_range = 4 } } }
            """;
        Package["BaseData_GMapNPCCity1.lua"] = $$"""
            BaseData_GMapNPCCity1 = { Config = {
              [5] = { city_name = "A", city_type = 4, city_lv = 5, state_id = 1, sub_state = 1, link_water_area = 0, split_name = {} },
              [6] = { city_name = "B", city_type = 4, city_lv = 5, state_id = 4, sub_state = 1, link_water_area = 0, split_name = {} } } }
            """;
        SetRules("{ { 0, 60 }, { 1, 20 }, { 3, 15 }, { 7, 5 } }");
        SetGranaries("");
        GMapBuildLuaHelper._is_init = GNpcCityLuaHelper._is_init = false;
        GridMultimapDataMgr.instance.ClearData();

        Loader.Release();
        (Loader.map_id, Loader.cfg_version, Loader.create_scene_size) = (MapId, Version, Size);
        for (var part = 0; part < 3; part++)
            Loader.LoadSubData(part, null);
        Map = Loader.GetData()!;
        var startCells = GridBornDataMgr.instance;
        startCells._data_list.Clear();
        for (var row = 0; row < Size; row++)
        {
            for (var col = 0; col < Size; col++)
            {
                var cell = GridSceneDefine.GetDataIDByRC(row, col);
                Map.grid_fullstate_dic[cell] = (byte)(col < FirstWater ? 0x12 : col > LastWater ? 0x41 : 0x02);
                if (col < FirstWater && row >= 20)
                    startCells._data_list.Add(cell);
            }
        }

        startCells.SaveXMLData(MapId);
        startCells.loadcomplete = false;
        ServerData.ClearData();
        ResetSettings();
    }

    private protected static GridSceneDataMgr Loader => GridSceneDataMgr.instance;

    private protected static GridServerDataMgr ServerData => GridServerDataMgr.instance;

    private protected static GridServerDataHelper Generator => GridServerDataHelper.instance;

    private protected GridSceneData Map { get; }

    /// <summary>The first line of each error.</summary>
    private protected string[] Errors =>
    [
        .. Game.Messages.Where(static message => message.Kind == MessageKind.Error)
            .Select(static message => message.Text.Split(" [ERROR]: ")[^1].Split('\n')[0]),
    ];

    public override void Dispose()
    {
        Loader.Release();
        (Loader.map_id, Loader.cfg_version, Loader.create_scene_size) = (0, 0, 1000);
        base.Dispose();
    }

    /// <summary>The settings are global, so reset them.</summary>
    private static void ResetSettings()
    {
        var document = new XmlDocument();
        var settings = document.CreateElement("Settings");
        new ServerGenConfig().writeToXML(document, settings);
        ServerData._gen_config.readFromXML(settings);
    }

    /// <summary>Sets the resource weights for all areas in the first season.</summary>
    private protected void SetRules(string weights) => Package["BaseData_GMapCityRes.lua"] = $$"""
        local rows = {}
        for _, id in ipairs({ 0, 3, 4, 5, 6, 7, 8, 9, 10, 20, 30 }) do
          rows[100 + id] = { refrash_bound = 8, num_range = { 5, 12 }, res_weight = {{weights}},
            wotu_rate = 20, nanman_states = { 4 }, nanman_rate = 10 }
        end
        BaseData_GMapCityRes = { Config = rows }
        """;
}
