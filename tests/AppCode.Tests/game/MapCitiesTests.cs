using LuaFramework;
using LuaInterface;

namespace AppCode.Tests.game;

public sealed class MapCitiesTests : GameScriptTest
{
    [Fact]
    public void MapWithoutPlayerCity_PreventsGameStart_AndKeepsSave()
    {
        Package["BaseData_GMapNPCCity.lua"] = "BaseData_GMapNPCCity = { Config = {} }";
        Game.Engine.SavedGame.Set("vorhal_realm", "kept");
        new SceneObject("launcher").AddComponent<LuaManager>().InitLua();
        Run("require 'GameScript/MainLua'");

        var exception = Assert.Throws<LuaException>(static () => Run("MainLua.main()"));
        Assert.Contains("map 0 has no city 31", exception.Message);

        Run("MainLua.OnDestroy()");
        Assert.Equal("kept", Game.Engine.SavedGame.GetString("vorhal_realm"));
    }

    /// <summary>The camera looks at a nameplate that is ten world units wide, with transparent ends.</summary>
    [Theory]
    [InlineData(3.9, 0.9, true)]
    [InlineData(-4.1, 0, false)]
    [InlineData(0, -1, false)]
    public void CityLabel_IsHit_WithinItsNameplate(double x, double y, bool isThere)
    {
        new SceneObject("launcher").AddComponent<LuaManager>().InitLua();
        Run($$"""
            local camera = Platform.SceneObject.New('Eye'):AddComponent(Platform.Camera)
            local plate = Platform.SceneObject.New('Plate').Transform
            plate.Position, plate.LocalScale = Vector3(3, 2, 20), Vector3(10, 1, 1)
            local name = setmetatable({ band = plate }, require 'GridScene/CityLabel')
            IsThere = name:IsAt(camera:WorldToScreenPoint(plate.Position + Vector3({{x}}, {{y}}, 0)), camera)
            """);

        Assert.Equal(isThere, Run("return IsThere"));
    }
}
