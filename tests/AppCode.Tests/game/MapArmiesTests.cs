using LuaFramework;

namespace AppCode.Tests.game;

public sealed class MapArmiesTests : GameScriptTest
{
    /// <summary>The figures are stubs that find a path to any position. City 32 has guards at its gate, and city 33 has none.</summary>
    public MapArmiesTests()
    {
        Package["Party.lua"] = Package["Bear.lua"] = """
            return {
              New = function(unitId, ...)
                local position = select(3, ...) or ...
                local party = { unitId = unitId, kind = ..., path = false, soldiers = { GetIsMoving = function() return false end } }
                party.nameplate = { value = 1, IsLoaded = function() return true end, Shift = function() end }
                function party:GetPosition() return Positions[unitId] or position end
                function party:DistanceTo(other) return Vector3.Distance(self:GetPosition(), other) end
                function party:FindPath(to) Goal = to return { to } end
                function party:March(path, done)
                  self.path = path
                  if unitId <= 4 then                   -- allies march, too
                    function Arrive() self.path = false done() end
                  end
                end
                return setmetatable(party, { __index = function() return function() end end })
              end,
            }
            """;
        new SceneObject("launcher").AddComponent<LuaManager>().InitLua();
        Run("""
            require 'GridScene/GridSceneLegionMgr'
            require 'GridScene/GridSceneMgr'
            require('Game/Realm').Load()
            require('GridScene/Paths').Load = function(done) done() end
            GameEngine.GameData.CharaSLGForceDataMgr.instance.loadcomplete = true
            package.loaded['GridScene/PathPreview'] = { Show = function() end }
            MapArmies, Cities, Armies = require 'GridScene/MapArmies', require 'GridScene/MapCities', require 'Game/Armies'
            Positions, Reported = {}, {}
            require('GridScene/Territories').Calculate(Cities.HOME, 1)
            MapArmies.reported:Add(function(word) Reported[#Reported + 1] = word end)
            MapArmies.Open(function() end)

            -- Finds the guards' cell, since a designer may move them.
            local gate = require('GridScene/MapEnemies').Get('guards'):GetPosition()
            local cell = GameEngine.SceneNS.HexCoordinates.WorldToRC(gate.x, gate.z)
            Cities.all[32].row, Cities.all[32].col = cell.x, cell.y
            """);
    }

    [Theory]
    [InlineData(31, 1, "back", null, null)]
    [InlineData(32, 1, "march", "guards", null)]
    [InlineData(32, 0, "march", null, null)]
    [InlineData(33, 1, "march", null, "unguarded")]
    public void ArmySentToCity_ReturnsHome_OrFightsGuards(int city, int guards, string state, string? enemy, string? hint)
    {
        Run($"""
            City, Army, Armies.enemies.guards = Cities.all[{city}], Armies[1], {guards}
            MapArmies.Send(Army, City.row, City.col)
            """);

        Assert.Equal([state, enemy, hint], RunAll("return Army.state, Army.goal and Army.goal.foe, Reported[1]"));
        Assert.Equal(enemy is null ? 0d : 1d, Run("return require('Game/Quests').DeedCount 'attack.guards'"));
    }

    [Fact]
    public void PathPreview_ToOwnCity_LeadsHome()
    {
        Run("MapArmies.PreviewPath(Armies[1], Cities.HOME_ROW, Cities.HOME_COLUMN)");

        Assert.Equal(true, Run("return GameEngine.SceneNS.HexCoordinates.WorldToRC(Goal.x, Goal.z).x == MapArmies.CellOf(Armies[1])"));
    }

    /// <summary>The winner's report lists the loot. A report of the other army would cover it.</summary>
    [Fact]
    public void VictoryOfTwoArmies_IsReportedOnce()
    {
        Run("""
            Armies.enemies.robbers = 0.01
            for i = 1, 2 do
              Armies[i].state, Positions[i] = 'camp', require('GridScene/MapEnemies').Get('robbers'):GetPosition() + Vector3(9, 0, i)
            end
            """);
        Game.RunFrames(12 * 64);

        Assert.Equal("fight.robbers fight.robbers won.robbers", Run("return table.concat(Reported, ' ', 1, 3)"));
        Assert.NotEqual("won.robbers", Run("return Reported[4]"));
    }

    [Fact]
    public void VictoriousArmy_ReturnsHome_AndEnemiesReappear()
    {
        Run("""
            Enemies, Army, Armies.enemies.robbers = require 'GridScene/MapEnemies', Armies[1], 0.01
            Army.state, Positions[1] = 'camp', Enemies.Get('robbers'):GetPosition() + Vector3(9, 0, 0)
            """);
        Game.RunFrames(12 * 64);
        Assert.Equal(["back", 1d, null], RunAll("return Army.state, require('Game/Quests').DeedCount 'robbers', Enemies.Get 'robbers'"));

        Run("Arrive() Armies.Step(60)");
        Game.RunFrames();
        Assert.Equal(["home", true], RunAll("return Army.state, Enemies.Get 'robbers' ~= nil"));
    }

    /// <summary>The army returns home if its enemy couldn't be created.</summary>
    [Theory]
    [InlineData("robbers", "fight", "fight.robbers", 1)]
    [InlineData("missing", "back", null, 0)]
    public void Fight_Continues_AfterRestart(string enemy, string state, string? report, double attacks)
    {
        Run($$"""
            Armies[1].state, Armies[1].place, Armies[1].goal = 'fight', Cities.FromHome(Vector3(40, 0, -15)), { foe = '{{enemy}}' }
            MapArmies.Open(function() end)
            """);

        Assert.Equal(
            [state, report, attacks], RunAll("return Armies[1].state, Reported[1], require('Game/Quests').DeedCount 'attack.robbers'"));
    }

    /// <summary>The army fights the robbers at a resource site, or loads there if it is the wagons.</summary>
    [Theory]
    [InlineData(1, "Robbers.Face")]
    [InlineData(1, "Robbers.Strike")]
    [InlineData(1, "MapArmies.reported")]
    [InlineData(4, "MapArmies.reported")]
    public void Army_AcceptsOrders_AfterError(int army, string function)
    {
        Run($$"""
            require('GridScene/ResourceSites').At = function() return 1, 1 end
            Army, Robbers = Armies[{{army}}], require('GridScene/MapEnemies').Get 'robbers'
            Positions[{{army}}] = Robbers:GetPosition() + Vector3(6, 0, 0)
            MapArmies.Send(Army, MapArmies.CellOf(Army))
            {{function}} = function() error 'failure' end
            Thread.Start(Arrive)
            """);
        Game.RunFrames(5 * 64);

        Assert.Equal(["back", 0d], RunAll("return Army.state, Robbers.attackers"));
    }

    [Fact]
    public void AdditionalArmy_CampsNearCity()
    {
        Run("""
            Armies[5] = { kind = Armies[1].kind, strength = 1, state = 'home' }
            MapArmies.Open(function() end)
            """);

        Assert.NotEqual(RunAll("return MapArmies.CellOf(Armies[1])"), RunAll("return MapArmies.CellOf(Armies[5])"));
    }

    [Fact]
    public void OtherArmiesAppear_IfOneFails()
    {
        Run("""
            local Party = require 'GridScene/Party'
            local new = Party.New
            function Party.New(unitId, ...) return unitId == 5 and error 'failure' or new(unitId, ...) end
            for i = 5, 6 do
              Armies[i] = { kind = Armies[1].kind, strength = 1, state = 'home' }
            end
            MapArmies.Open(function() IsOpen = true end)
            """);

        Assert.Equal([true, true], RunAll("return IsOpen, MapArmies.CellOf(Armies[6]) ~= nil"));
    }

    [Fact]
    public void Army_RemovesFogOnArrival_AndItsPositionIsSaved()
    {
        Run("Armies[1].state, Positions[1] = 'camp', GameEngine.SceneNS.HexCoordinates.RCToWorld(593, 725)");
        Game.RunFrames();

        Assert.Equal(["mist", true], RunAll("return Reported[1], Armies.Save().armies[1].place.x == Positions[1].x"));
    }

    /// <summary>The stub stays at home.</summary>
    [Fact]
    public void ArmySentIntoFog_RemovesIt_EvenIfItStopsOutside()
    {
        Run("MapArmies.Send(Armies[1], 593, 725) Arrive()");

        Assert.Equal(["mist", "camp"], RunAll("return Reported[1], Reported[2]"));
    }

    [Fact]
    public void Wagons_DeliverLoadOnce()
    {
        Run("""
            Stores, Train = require 'Game/Stores', Armies[4]
            require('GridScene/ResourceSites').At = function() return 2, 4 end
            Positions[4], Wood = Cities.FromHome(Vector3(0, 0, -90)), Stores.Get 'wood'
            MapArmies.Send(Train, MapArmies.CellOf(Train))
            Arrive()
            """);
        Assert.Equal(["load", false], RunAll("return Train.state, MapArmies.IsFree(Train)"));

        Game.RunFrames(6 * 64);
        Run("Arrive()");
        Assert.Equal(["home", null, 240d], RunAll("return Train.state, Train.load, Stores.Get 'wood' - Wood"));
        Assert.Equal(1d, Run("return require('Game/Quests').DeedCount 'load'"));
    }

    /// <summary>Wagons load next to enemies, and only fight those on the resource site itself. Other armies fight both.</summary>
    [Theory]
    [InlineData(4, 6, "load")]
    [InlineData(4, 0, "fight")]
    [InlineData(1, 6, "fight")]
    public void ArmySentToResourceSite_FightsNearbyEnemies_UnlessItLoads(int army, int distance, string state)
    {
        Run($"""
            require('GridScene/ResourceSites').At = function() return 1, 1 end
            Positions[{army}] = require('GridScene/MapEnemies').Get('robbers'):GetPosition() + Vector3({distance}, 0, 0)
            MapArmies.Send(Armies[{army}], MapArmies.CellOf(Armies[{army}]))
            Arrive()
            """);

        Assert.Equal(state, Run($"return Armies[{army}].state"));
    }

    /// <summary>The engine can't find longer paths, so an army can neither march farther nor return from farther away.</summary>
    [Theory]
    [InlineData(0, 1800, true)]
    [InlineData(0, 2000, false)]
    [InlineData(-1000, 1000, false)]
    public void MarchDistance_IsLimited_FromCityAndPerMarch(int from, int to, bool hasPath)
    {
        Run($"""
            Positions[1] = Cities.FromHome(Vector3({from}, 0, 0))
            local position = Cities.FromHome(Vector3({to}, 0, 0))
            local cell = GameEngine.SceneNS.HexCoordinates.WorldToRC(position.x, position.z)
            HasPath = MapArmies.Send(Armies[1], cell.x, cell.y)
            """);

        Assert.Equal(hasPath, Run("return HasPath"));
    }

    /// <summary>The only free position is beyond the water. In the second case, the army couldn't return from there.</summary>
    [Theory]
    [InlineData(1200, true)]
    [InlineData(1226, false)]
    public void ArmySentToWater_GoesToShore_IfItIsNearEnough(int column, bool hasPath)
    {
        Run($"""
            require('GridScene/Territories').IsWater = function(_, column) return column > {column - 20} and column < {column + 2} end
            HasPath = MapArmies.Send(Armies[1], Cities.HOME_ROW, {column})
            """);

        Assert.Equal(hasPath, Run("return HasPath"));
    }

    [Theory]
    [InlineData("", "march")]
    [InlineData("place, goal = Cities.FromHome(Vector3(-1950, 0, 0)), { row = 650, column = 300 }", "march")]
    [InlineData("place = Cities.FromHome(Vector3(-2500, 0, 0))", "back")]
    [InlineData("goal = { row = 648, column = 100 }", "back")]
    public void ArmyOfOldSave_ReturnsHome_WhenTooFarAway(string change, string state)
    {
        Run($$"""
            place, goal = Cities.FromHome(Vector3(40, 0, 0)), { row = 650, column = 760 }
            {{change}}
            Armies[1].state, Armies[1].place, Armies[1].goal = 'march', place, goal
            MapArmies.Open(function() end)
            """);
        Game.RunFrames();

        Assert.Equal([state, true], RunAll("return Armies[1].state, Arrive ~= nil"));
    }

    [Fact]
    public void ResourceSiteAtBlockEdge_IsFoundFromNeighborBlock()
    {
        Run("""
            Sites = require 'GridScene/ResourceSites'
            Sites.AddSites(65, 79, { [0] = { x = 659 * 3000 + 790, y = 2, z = 3 }, {} })
            """);

        Assert.Equal([2d, 3d], RunAll("return Sites.At(660, 790)"));
    }
}
