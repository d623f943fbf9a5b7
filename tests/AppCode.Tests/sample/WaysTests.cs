using GameEngine.SceneNS;

namespace AppCode.Tests.sample;

/// <summary>The positions and paths of armies on the map.</summary>
public sealed class WaysTests : SampleTest
{
    public WaysTests() => Run("""
        Ground, Ways, Finder = require 'GridScene/Ground', require 'GridScene/Ways', GameEngine.SceneNS.HexPathFinder.instance
        function At(row, column) return GameEngine.SceneNS.HexCoordinates.RCToWorld(row, column) end
        Ground.Clear()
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
            Ground.Enter(1, At(100, 100))
            Second = Ground.Room(2, At(100, 100), At(100, 80))
            Ground.Reserve(2, Second)
            Third = Ground.Room(3, At(100, 100), At(100, 80))
            Apart = math.min(Vector3.Distance(At(100, 100), Second), Vector3.Distance(At(100, 100), Third), Vector3.Distance(Second, Third))
            """);
        Assert.Equal([true, true], RunAll("return Apart > 10 and Apart < 20, Second.x < At(100, 100).x"));
        Assert.Equal(true, Run("return Ground.Room(1, At(100, 100), At(100, 80)) == At(100, 100)"));
    }

    /// <summary>Other armies can pass by while this one is away.</summary>
    [Fact]
    public void HomePosition_IsReservedForItsArmy()
    {
        Run("Home = At(100, 100) Ground.SetHome(1, Home) Ground.Enter(2, Home)");

        Assert.Equal([true, true], RunAll("return Ground.Room(1, Home, At(100, 80)) == Home, Vector3.Distance(Ground.Room(2, Home, Home), Home) > 10"));
    }

    /// <summary>The client's path search includes the open sea for ships, which starts at column 120.</summary>
    [Fact]
    public void FreePosition_AtSea_IsOnShoreOrMissing()
    {
        Run("require('GridScene/MapLands').IsWater = function(_, column) return column > 120 end");

        Assert.Equal([true, null], RunAll("return Ground.Room(1, At(100, 123), At(100, 100)).x <= At(100, 120).x, Ground.Room(1, At(100, 140), At(100, 100))"));
    }

    [Fact]
    public void Find_LeadsAroundStandingArmy()
    {
        Run("""
            Ground.Enter(1, At(100, 100))
            Way, From, Least = Ways.Find(2, At(100, 94), At(100, 106)), At(100, 94), math.huge
            for _, corner in ipairs(Way) do
              for i = 0, 10 do
                Least = math.min(Least, Vector3.Distance(From + (corner - From) * (i / 10), At(100, 100)))
              end
              From = corner
            end
            """);
        Assert.Equal([true, true], RunAll("return Least > 4, From == At(100, 106)"));
        Assert.Equal(1d, Run("return #Ways.Find(1, At(100, 94), At(100, 106))"));
    }

    /// <summary>Otherwise both armies would wait for each other.</summary>
    [Fact]
    public void Find_StartsFromOccupiedPosition()
    {
        Run("Ground.Enter(1, At(100, 100)) Ground.Enter(2, At(100, 100))");

        Assert.Equal(true, Run("Way = Ways.Find(2, At(100, 100), At(100, 120)) return Way[#Way] == At(100, 120)"));
    }

    /// <summary>When the game ends, an army may be marching or camping at the home position of another one.</summary>
    [Theory]
    [InlineData("march")]
    [InlineData("camp")]
    public void SavedArmy_StartsBesideOccupiedHomePosition(string state)
    {
        Package["Party.lua"] = Package["Bear.lua"] = """
            Places = {}
            return {
              New = function(number, ...)
                Places[number] = select(3, ...) or ...
                Ground.Enter(number, Places[number])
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
            Ways.Open = function(done) done() end
            require('GridScene/MapArmies').Open(function() end)
            AtHome, Apart = Places[2] == home, Vector3.Distance(Places[1], home)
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
            Way, Least = Ways.Find(1, At(90, 90), At(90, 110)), math.huge
            for i = 1, #Way - 1 do
              for _, cell in ipairs(lake) do
                Least = math.min(Least, Vector3.Distance(Way[i], GameEngine.SceneNS.HexCoordinates.RCIndexToWorld(cell)))
              end
            end
            """);
        Assert.Equal([true, true], RunAll("return #Way > 1, Least > 7"));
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
            Ways.Learn '[[398.625, 402, 414.625, 402]]'
            Way = Ways.Find(1, At(108, 92), At(95, 110))
            """);
        Assert.Equal([3d, 402d, 402d, true], RunAll("return #Way, Way[1].z, Way[2].z, Way[1].x < 398 and Way[2].x > 415"));
    }
}
