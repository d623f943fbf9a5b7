using AppCode.Tests.lua;
using GameEngine.SceneNS;
using LuaInterface;

namespace AppCode.Tests.tools.MapEditor;

public sealed class GameTableTests : ScriptTest
{
    public GameTableTests()
    {
        GMapBuildLuaHelper._is_init = GNpcCityLuaHelper._is_init = GNpcGranaryLuaHelper._is_init = false;
        Run("MainLua = { RemoveRequired = function(name) package.loaded[name] = nil end }; GridSceneMgr = {}");
    }

    private IEnumerable<string> Errors => Game.Messages.Where(static message => message.Kind == MessageKind.Error).Select(static message => message.Text);

    [Fact]
    public void GetOwnRange_IsCached_AndZeroForUnknownTypes()
    {
        Package["BaseData_GMapBuildBase.lua"] = "BaseData_GMapBuildBase = {}";
        Assert.Equal(0, GMapBuildLuaHelper.GetOwnRange(2, 1));

        Run("""
            BaseData_GMapBuildBase.Config = {
              wood = { main_type = 2, sub_type = 1, own_range = 1 }, { main_type = 2, sub_type = 3, own_range = 2.9 } }
            """);
        Assert.Equal([1, 2, 0, 0], [.. from kind in new[] { (2, 1), (2, 3), (2, 9), (5, 1) } select GMapBuildLuaHelper.GetOwnRange(kind.Item1, kind.Item2)]);
        Assert.Null(GMapBuildLuaHelper.GetData(2, 9));

        Run("BaseData_GMapBuildBase.Config = nil");
        Assert.Equal(1, GMapBuildLuaHelper.GetOwnRange(2, 1));
    }

    [Fact]
    public void GetOwnRange_IsReadAgain_AfterDuplicateTypes()
    {
        Package["BaseData_GMapBuildBase.lua"] = """
            BaseData_GMapBuildBase = { Config = {
              { main_type = 2, sub_type = 1, own_range = 1 }, { main_type = 2, sub_type = 1, own_range = 2 } } }
            """;
        Assert.Throws<ArgumentException>(GMapBuildLuaHelper.InitConfig);
        Run("BaseData_GMapBuildBase.Config[2] = nil");
        Assert.Equal(1, GMapBuildLuaHelper.GetOwnRange(2, 1));
    }

    [Fact]
    public void ResourceRules_AreReadAndDescribed()
    {
        const string Rest = "refrash_bound = 8, wotu_rate = 0, nanman_rate = 0";
        Package["BaseData_GMapCityRes.lua"] = $$"""
            BaseData_GMapCityRes = { Config = {
              [203] = {
                refrash_bound = 12, num_range = { 3, 7 }, res_weight = { { 5, 10 }, { 2, 30 }, { 9 } },
                wotu_states = { 4, 2, 4 }, wotu_rate = 30, nanman_states = { 1 }, nanman_rate = 5 },
              [204] = { refrash_bound = 8, num_range = { 3 }, res_weight = {}, wotu_rate = 30, nanman_rate = 5 },
              [205] = { num_range = { 1, 2, 3 }, res_weight = {}, {{Rest}} } } }
            """;
        GMapCityLuaHelper.InitConfig();

        var rule = GMapCityLuaHelper.GetData(3, 2)!;
        Assert.Equal((203, 12, 3, 7), (rule.id, rule.refrash_bound, rule.num_range_min, rule.num_range_max));
        Assert.Equal([new(2, 30), new(5, 10)], rule.lv_weight);
        Assert.Equal("沃土生成概率:30/1000\n可生成州数:2 编号:[4,2]", rule.wotu_tip);
        Assert.Equal("南蛮资源生成概率:5/1000\n可生成州数:1 编号:[1]", rule.nanman_tip);

        var everywhere = GMapCityLuaHelper.GetData(4, 2)!;
        Assert.Equal((0, 0), (everywhere.num_range_min, everywhere.num_range_max));
        Assert.Equal(("沃土生成概率:30/1000\n在所有州生成", ""), (everywhere.wotu_tip, everywhere.nanman_tip));
        Assert.Equal("", GMapCityLuaHelper.GetData(5, 2)!.wotu_tip);

        Package["BaseData_GMapCityRes.lua"] = "BaseData_GMapCityRes = { Config = {} }";
        GMapCityLuaHelper.InitConfig();
        Assert.Null(GMapCityLuaHelper.GetData(3, 2));
        Assert.Contains(Errors, static text => text.Contains("没有对应2赛季的配置文件-cfg:3"));
    }

    [Fact]
    public void Cities_AreLoadedPerMap_AndValidated()
    {
        Package["BaseData_GMapNPCCity.lua"] = "BaseData_GMapNPCCity = { Config = {} }";
        Package["BaseData_GMapNPCCity7.lua"] = $$"""
            BaseData_GMapNPCCity7 = { Config = {
              [30] = {{City(5, 3, 11, "'east', 'west'")}}, [2] = {{City(4, 3, 11)}}, [9] = {{City(7, 1, 0)}}, [4] = {{City(5, 1, 13)}} } }
            """;

        Assert.Equal(["1east", "2west"], GNpcCityLuaHelper.GetData(7, 30)!.split_names);
        Assert.Equal(2, Errors.Count());
        Assert.Contains(Errors, static text => text.Contains("[2]A非港口城市错误连接水域"));
        Assert.Contains(Errors, static text => text.Contains("[4]A港口没有正常连接水域"));
        foreach (var (type, state, expected) in new[] { (-1, 0, "4 9 30"), (-2, 0, "2"), (0, 3, "2 30"), (5, 0, "4 30"), (-3, 1, "4 9") })
            Assert.Equal(expected, string.Join(' ', GNpcCityLuaHelper.GetNpcCityList(7, type, state).Select(static city => city.city_id)));

        Run("BaseData_GMapNPCCity7.Config[2] = nil");
        Assert.NotNull(GNpcCityLuaHelper.GetData(7, 2));
        Assert.Null(GNpcCityLuaHelper.GetData(0, 30));
        Assert.Null(GNpcCityLuaHelper.GetData(7, 2));

        Package["BaseData_GMapNPCCity7.lua"] = $"BaseData_GMapNPCCity7 = {{ Config = {{ [2] = {City(4, 3, 0)} }} }}";
        GNpcCityLuaHelper.Reload(7);
        Assert.Equal([2], GNpcCityLuaHelper.city_data_dic.Keys);
    }

    [Fact]
    public void Cities_AreReadAgain_AfterInvalidRow()
    {
        Package["BaseData_GMapNPCCity8.lua"] = $"BaseData_GMapNPCCity8 = {{ Config = {{ {City(1, 1, 0)}, {{ city_name = 'B' }} }} }}";
        Assert.Throws<InvalidDataException>(static () => GNpcCityLuaHelper.InitConfig(8));
        Run($"BaseData_GMapNPCCity8.Config[2] = {City(2, 1, 0)}");
        Assert.Equal(2, GNpcCityLuaHelper.GetNpcCityList(8, 0, 0).Count);
    }

    [Fact]
    public void CityName_RoundTripsThroughLuaTable()
    {
        const string name = "The \"Old\" \\ Mill\\\r\nhouse";
        var city = new GNpcCityLuaData(1, name, 2, 3, 1, 1, 0, []);
        Assert.Equal(name, Run("return " + city.quoted_name));
    }

    [Fact]
    public void Granaries_AreReadFromScripts_AndFoundByEitherId()
    {
        Assert.Throws<LuaException>(static () => GNpcGranaryLuaHelper.InitConfig(1));
        Run("""
            function GridSceneMgr.GetNpcBarnConfig(map)
              if map == 1 then
                return { [5] = { barn_name = 'B', barn_lv = 2, state_id = 3, sub_state = 1, center_rc = 6007 },
                  [1] = { barn_lv = 1, state_id = 4, sub_state = 1, center_rc = 1 } }
              end
              return nil
            end
            """);

        Assert.Equal(new(5, "B", 2, 3, 1, 6007), GNpcGranaryLuaHelper.GetData(1, 1005));
        Assert.Same(GNpcGranaryLuaHelper.GetData(5), GNpcGranaryLuaHelper.GetData(1005));
        Assert.Null(GNpcGranaryLuaHelper.GetData(999));
        Assert.Equal([1, 5], GNpcGranaryLuaHelper.GetNpcGranaryList(1, 0).Select(static granary => granary.barn_id));
        Assert.Equal(5, Assert.Single(GNpcGranaryLuaHelper.GetNpcGranaryList(1, 3)).barn_id);
        Assert.Empty(GNpcGranaryLuaHelper.GetNpcGranaryList(2, 0));
    }

    [Fact]
    public void StoryArmies_AreReadFromModule()
    {
        Package["BaseData_StoryArmyDefine.lua"] = "BaseData_StoryArmyDefine = { [3] = { mainstay = 1, job = 2, legion_type = 4, desc = 'D' } }";
        GStoryArmyLuaHelper.InitConfig();
        Assert.Equal(new(3, 1, 2, 4, "D"), GStoryArmyLuaHelper.GetData(3));

        Package["BaseData_StoryArmyDefine.lua"] = "BaseData_StoryArmyDefine = nil";
        GStoryArmyLuaHelper.InitConfig();
        Assert.Empty(GStoryArmyLuaHelper.GetDict());
        Assert.Contains(Errors, static text => text.Contains("no_config"));
    }

    private static string City(int type, int state, int water, string gates = "") => $$"""
        { city_name = 'A', city_type = {{type}}, city_lv = 1, state_id = {{state}}, sub_state = 1, link_water_area = {{water}}, split_name = { {{gates}} } }
        """;
}
