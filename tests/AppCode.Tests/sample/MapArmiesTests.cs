namespace AppCode.Tests.sample;

public sealed class MapArmiesTests : SampleTest
{
    /// <summary>The figures are stand-ins that find a way to any place. City 32 has guards before its gate, 33 has none.</summary>
    public MapArmiesTests()
    {
        Package["Party.lua"] = Package["Bear.lua"] = """
            return {
              New = function(number, ...)
                local place = select(3, ...) or ...
                local party = { number = number, banner = { IsThere = function() return true end } }
                function party:Place() return place end
                function party:DistanceTo(other) return Vector3.Distance(place, other) end
                function party:FindWay(to) Goal = to return { to } end
                return setmetatable(party, { __index = function() return function() end end })
              end,
            }
            """;
        Run("""
            require 'GridScene/GridSceneLegionMgr'
            require 'GridScene/GridSceneMgr'
            require('Game/Realm').Load()
            require('GridScene/Ways').Open = function(done) done() end
            GameEngine.GameData.CharaSLGForceDataMgr.instance.loadcomplete = true
            package.loaded['GridScene/MapPlans'] = { Show = function() end }
            MapArmies, Cities, Army = require 'GridScene/MapArmies', require 'GridScene/MapCities', require('Game/Armies')[1]
            require('GridScene/MapLands').Found(Cities.HOME, 1)
            MapArmies.told:Add(function(word) Told = word end)
            MapArmies.Open(function() end)
            Home = MapArmies.At(Army)
            """);
    }

    [Theory]
    [InlineData(31, "back", null, null)]
    [InlineData(32, "march", "guards", null)]
    [InlineData(33, "march", null, "unguarded")]
    public void Army_SentToACity_GoesHome_OrAgainstItsGuards(int city, string state, string? foe, string? told)
    {
        Run($"City = Cities.all[{city}] MapArmies.Send(Army, City.row, City.col)");

        Assert.Equal([state, foe, told], RunAll("return Army.state, Army.goal and Army.goal.foe, Told"));
    }

    [Fact]
    public void Plan_OverTheOwnCity_LeadsHome()
    {
        Run("MapArmies.Plan(Army, Cities.HOME_ROW, Cities.HOME_COLUMN)");

        Assert.Equal(true, Run("return GameEngine.SceneNS.HexCoordinates.WorldToRC(Goal.x, Goal.z).x == Home"));
    }
}
