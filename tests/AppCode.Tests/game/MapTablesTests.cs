using GameEngine.SceneNS;
using LuaFramework;

namespace AppCode.Tests.game;

/// <summary>Tables of the game that only the map editor reads.</summary>
public sealed class MapTablesTests : GameScriptTest
{
    private const int Map = 0;

    public MapTablesTests()
    {
        GMapBuildLuaHelper._is_init = GNpcCityLuaHelper._is_init = GNpcGranaryLuaHelper._is_init = false;
        new SceneObject("launcher").AddComponent<LuaManager>().InitLua();
        Run("require 'GameScript/MainLua' require 'GridScene/GridDataDefine'");
    }

    [Fact]
    public void MapGenerator_HasRulesForAllMapObjects()
    {
        GMapCityLuaHelper.InitConfig();
        for (var season = 0; season < 4; season++)
        {
            foreach (var rule in (int[])[0, .. Enumerable.Range(3, 8), 20, 30])
                Assert.NotEmpty(GMapCityLuaHelper.GetData(rule, season)!.lv_weight);
        }

        Assert.Equal(44, GNpcCityLuaHelper.GetNpcCityList(Map, 0, 0).Count);
        Assert.Equal(Enumerable.Range(1, 10), GNpcGranaryLuaHelper.GetNpcGranaryList(Map, 0).Select(static granary => granary.state_id));
        Assert.Equal((1, 4), (GMapBuildLuaHelper.GetOwnRange(2, 1), GMapBuildLuaHelper.GetOwnRange(8, 3)));
        Assert.DoesNotContain(Game.Messages, static message => message.Kind is MessageKind.Error or MessageKind.Exception);
    }

    [Fact]
    public void ConstantTables_RejectNewEntries()
    {
        Run("require 'BaseDataUtil'; Settings = MakeConst({ [1] = 5 })");
        Assert.Equal(5.0, Run("return Settings[1]"));
        Assert.Throws<LuaInterface.LuaException>(static () => Run("Settings[2] = 6"));
    }
}
