using GameEngine.SceneNS;

namespace AppCode.Tests.game;

/// <summary>The positions and paths of armies on the map.</summary>
public sealed class PathsTests : GameScriptTest
{
    public PathsTests() => Run("""
        Occupancy, Paths, Finder = require 'GridScene/Occupancy', require 'GridScene/Paths', GameEngine.SceneNS.HexPathFinder.instance
        function At(row, column) return GameEngine.SceneNS.HexCoordinates.RCToWorld(row, column) end
        Occupancy.Clear()
        Finder:PushArrayHexInfo({}, {})
        """);

    public override void Dispose()
    {
        HexGridWeightMgr.instance.ClearAllHexGridWeight();
        HexPathFinder.instance.SetSceneDataType(0);
        base.Dispose();
    }

    [Fact]
    public void FreePosition_AvoidsStandingAndApproachingArmies()
    {
        Run("""
            Occupancy.Occupy(1, At(100, 100))
            Second = Occupancy.FindFree(2, At(100, 100), At(100, 80))
            Occupancy.Reserve(2, Second)
            Third = Occupancy.FindFree(3, At(100, 100), At(100, 80))
            Apart = math.min(Vector3.Distance(At(100, 100), Second), Vector3.Distance(At(100, 100), Third), Vector3.Distance(Second, Third))
            """);
        Assert.Equal([true, true], RunAll("return Apart > 10 and Apart < 20, Second.x < At(100, 100).x"));
        Assert.Equal(true, Run("return Occupancy.FindFree(1, At(100, 100), At(100, 80)) == At(100, 100)"));
    }

    /// <summary>Other armies can pass by while this one is away.</summary>
    [Fact]
    public void HomePosition_IsReservedForItsArmy()
    {
        Run("Home = At(100, 100) Occupancy.SetHome(1, Home) Occupancy.Occupy(2, Home)");

        Assert.Equal([true, true], RunAll("""
            return Occupancy.FindFree(1, Home, At(100, 80)) == Home, Vector3.Distance(Occupancy.FindFree(2, Home, Home), Home) > 10
            """));
    }

    /// <summary>The engine's path search includes the open sea, for ships. In this test, the sea starts at column 120.</summary>
    [Fact]
    public void FreePosition_AtSea_IsOnShoreOrMissing()
    {
        Run("require('GridScene/Territories').IsWater = function(_, column) return column > 120 end");

        Assert.Equal([true, null], RunAll("""
            return Occupancy.FindFree(1, At(100, 123), At(100, 100)).x <= At(100, 120).x, Occupancy.FindFree(1, At(100, 140), At(100, 100))
            """));
    }

    [Fact]
    public void Find_LeadsAroundStandingArmy()
    {
        Run("""
            Occupancy.Occupy(1, At(100, 100))
            Path, From, MinDistance = Paths.Find(2, At(100, 94), At(100, 106)), At(100, 94), math.huge
            for _, waypoint in ipairs(Path) do
              for i = 0, 10 do
                MinDistance = math.min(MinDistance, Vector3.Distance(From + (waypoint - From) * (i / 10), At(100, 100)))
              end
              From = waypoint
            end
            """);
        Assert.Equal([true, true], RunAll("return MinDistance > 4, From == At(100, 106)"));
        Assert.Equal(1d, Run("return #Paths.Find(1, At(100, 94), At(100, 106))"));
    }

    /// <summary>If an occupied start blocked the path, both armies would wait for each other.</summary>
    [Fact]
    public void Find_StartsFromOccupiedPosition()
    {
        Run("Occupancy.Occupy(1, At(100, 100)) Occupancy.Occupy(2, At(100, 100))");

        Assert.Equal(true, Run("Path = Paths.Find(2, At(100, 100), At(100, 120)) return Path[#Path] == At(100, 120)"));
    }

    /// <summary>When the game ends, an army may be marching or camping at the home position of another one.</summary>
    [Theory]
    [InlineData("march")]
    [InlineData("camp")]
    public void SavedArmy_StartsBesideOccupiedHomePosition(string state)
    {
        Package["Party.lua"] = Package["Bear.lua"] = """
            Positions = {}
            return {
              New = function(unitId, ...)
                Positions[unitId] = select(3, ...) or ...
                Occupancy.Occupy(unitId, Positions[unitId])
                return setmetatable({}, { __index = function() return function() return true end end })
              end,
            }
            """;
        Run($$"""
            require 'GridScene/GridSceneLegionMgr'
            require 'GridScene/GridSceneMgr'
            require('Game/Realm').Load()
            local armies, home = require 'Game/Armies', require('GridScene/MapCities').FromHome(Vector3(29, 0, -1))
            armies[1].state, armies[1].place = '{{state}}', home
            GameEngine.GameData.CharaSLGForceDataMgr.instance.loadcomplete = true
            Paths.Load = function(done) done() end
            require('GridScene/MapArmies').Open(function() end)
            AtHome, Apart = Positions[2] == home, Vector3.Distance(Positions[1], home)
            """);
        Assert.Equal([true, true], RunAll("return AtHome, Apart > 8"));
    }

    /// <summary>A lake blocks the straight path. As soldiers swing out in bends, waypoints keep a distance from the shore.</summary>
    [Fact]
    public void Find_KeepsWaypointsAwayFromShore()
    {
        Run("""
            local lake = {}
            for row = 60, 104 do
              for column = 98, 102 do
                lake[#lake + 1] = row * 3000 + column
              end
            end
            Finder:PushArrayHexInfo({}, lake)
            Path, MinDistance = Paths.Find(1, At(90, 90), At(90, 110)), math.huge
            for i = 1, #Path - 1 do
              for _, cell in ipairs(lake) do
                MinDistance = math.min(MinDistance, Vector3.Distance(Path[i], GameEngine.SceneNS.HexCoordinates.RCIndexToWorld(cell)))
              end
            end
            """);
        Assert.Equal([true, true], RunAll("return #Path > 1, MinDistance > 7"));
    }

    [Fact]
    public void Find_CrossesBridgeInStraightLine()
    {
        // A river from south to north, three cells wide, and a bridge in the middle of row 100.
        Run("""
            local river = {}
            for row = 60, 140 do
              for column = 100, 102 do
                if row ~= 100 and not (row == 99 and column ~= 101) then
                  river[#river + 1] = row * 3000 + column
                end
              end
            end
            Finder:PushArrayHexInfo({}, river)
            Paths.ReadBridges '[[398.625, 402, 414.625, 402]]'
            Path = Paths.Find(1, At(108, 92), At(95, 110))
            """);
        Assert.Equal([3d, 402d, 402d, true], RunAll("return #Path, Path[1].z, Path[2].z, Path[1].x < 398 and Path[2].x > 415"));
    }
}
