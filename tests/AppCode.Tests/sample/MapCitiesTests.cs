using LuaFramework;
using LuaInterface;

namespace AppCode.Tests.sample;

public sealed class MapCitiesTests : SampleTest
{
    [Fact]
    public void MapWithoutThePlayersCity_LoadsForItsMakersButStartsNoGame()
    {
        Package["BaseData_GMapNPCCity.lua"] = "BaseData_GMapNPCCity = { Config = {} }";
        Game.Engine.Settings.Set("vorhal_realm", "kept");
        new SceneObject("launcher").AddComponent<LuaManager>().InitLua();
        Run("require 'GameScript/MainLua'");

        var refusal = Assert.Throws<LuaException>(static () => Run("MainLua.main()"));
        Assert.Contains("map 0 has no city 31", refusal.Message);

        Run("MainLua.OnDestroy()");
        Assert.Equal("kept", Game.Engine.Settings.GetText("vorhal_realm"));
    }
}
