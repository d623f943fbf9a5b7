using GameEngine.EffectNS;
using LuaFramework;

namespace AppCode.Tests.game;

public sealed class ArmiesTests : GameScriptTest
{
    public ArmiesTests() => Run("""
        Armies, Realm, Stores = require 'Game/Armies', require 'Game/Realm', require 'Game/Stores'
        Realm.Load()
        """);

    [Fact]
    public void Victory_CostsSoldiers_AndBringsLootAndRenown()
    {
        Run("""
            Army, Coins, Rounds = Armies[1], Stores.Get 'coin', 0
            repeat Ending, Rounds = Armies.Strike(Army, 'robbers'), Rounds + 1 until Ending
            """);
        Assert.Equal(["won", true, true], RunAll("return Ending, Army.strength < 1 and Rounds > 4, Stores.Get 'coin' > Coins"));
        Assert.Equal([0d, 1d, 25d], RunAll("return Armies.enemies.robbers, Armies.enemies.king, require('Game/Lord').TotalRenown()"));

        Run("Army.strength = 0.21");
        Assert.Equal("lost", Run("return Armies.Strike(Army, 'king')"));
    }

    /// <summary>The second army isn't at home, so it gets no new soldiers.</summary>
    [Fact]
    public void EnemiesAndSoldiers_RecoverOverTime_AcrossRestarts()
    {
        Run("""
            Armies.enemies.robbers = 0.01
            Armies.Strike(Armies[1], 'robbers')
            Armies[1].strength, Armies[2].strength, Armies[2].state = 0.5, 0.5, 'camp'
            Realm.Step(40) Realm.Save() Realm.Load()
            """);
        Assert.Equal(0d, Run("return Armies.enemies.robbers"));

        Run("Realm.Step(6)");
        Assert.Equal(1d, Run("return Armies.enemies.robbers"));
        Run("Realm.Step(59)");
        Assert.Equal([1d, 0.5], RunAll("return Armies[1].strength, Armies[2].strength"));
    }

    [Fact]
    public void Supplies_ReachStores_WhenArmyReturnsHome()
    {
        Run("Train, Wood = Armies[4], Stores.Get 'wood' Armies.Gather(Train, 2, 4)");
        Assert.Equal([0d, 240d], RunAll("return Stores.Get 'wood' - Wood, Armies.Return(Train).wood"));
        Assert.Equal([240d, null], RunAll("return Stores.Get 'wood' - Wood, Armies.Gather(Armies[1], 2, 4)"));

        Run("Armies.Gather(Train, 2, 4) Armies.Gather(Train, 1, 4)");
        Assert.Equal([240d, null], RunAll("return Train.load.wood, Train.load.food"));
    }

    /// <summary>If two armies fight the same enemy, its nameplate stays aside until both have left.</summary>
    [Fact]
    public void EnemyNameplate_MovesBack_WhenAllAttackersHaveLeft()
    {
        Package["Party.lua"] = Package["Bear.lua"] = "return {}";
        Run("""
            MapEnemies, Side = require 'GridScene/MapEnemies', 1
            Enemy = { attackers = 2, nameplate = { Shift = function(_, side) Side = side end } }
            MapEnemies.RemoveAttacker(Enemy)
            First = Side
            MapEnemies.RemoveAttacker(Enemy)
            """);
        Assert.Equal([1d, 0d], RunAll("return First, Side"));
    }

    [Fact]
    public void Army_RedirectedDuringMarch_LeavesNoDust()
    {
        Run("""
            local part = setmetatable({ gameObject = Platform.SceneObject.New() }, { __index = function() return function() end end })
            local party = setmetatable({ unitId = 1, soldiers = part, general = part, nameplate = part }, require 'GridScene/Party')
            party:March({ Vector3(9, 0, 9) })
            party:March({ Vector3(5, 0, 5) })
            party:Halt()
            """);
        EffectMgr.instance.update(0);
        Game.RunFrames();
        Assert.Equal(0, EffectMgr.effectNode!.Transform.ChildCount);
    }

    /// <summary>Another army may still be approaching the beaten enemy.</summary>
    [Fact]
    public void BeatenEnemy_Stays_UntilAllAttackersHaveLeft()
    {
        new SceneObject("launcher").AddComponent<LuaManager>().InitLua();
        Package["Party.lua"] = Package["Bear.lua"] = "return {}";
        Run("""
            MapEnemies, IsOnMap = require 'GridScene/MapEnemies', true
            Enemy = { attackers = 1, nameplate = { Shift = function() end }, Remove = function() IsOnMap = false end }
            MapEnemies.RemoveDefeated(Enemy)
            """);
        Game.RunFrames(5 * 64);
        Assert.Equal(true, Run("return IsOnMap"));

        Run("MapEnemies.RemoveAttacker(Enemy)");
        Game.RunFrames();
        Assert.Equal(false, Run("return IsOnMap"));
    }

    [Theory]
    [InlineData("march", 0.5, "king", "march")]
    [InlineData("camp", 0.5, "king", "camp")]
    [InlineData("load", 0.5, "king", "back")]
    [InlineData("back", 0.5, "king", "back")]
    [InlineData("fight", 0.5, "king", "fight")]
    [InlineData("fight", 0.1, "king", "back")]
    [InlineData("fight", 0.5, "missing", "back")]
    [InlineData("march", 0.5, "missing", "back")]
    public void ArmiesAwayFromHome_Continue_AfterRestart(string state, double strength, string enemy, string next)
    {
        Run($$"""
            Army = Armies[4]
            Army.state, Army.strength, Army.place, Army.goal = '{{state}}', {{strength}}, { x = 7, z = 9 }, { foe = '{{enemy}}' }
            Armies.Gather(Army, 2, 4)
            Armies.enemies.king, Armies.enemies.robbers = 0.3, 0
            """);
        Run("Load = Army.load.wood Realm.Save() Army.load, Army.place, Armies.enemies = nil, nil, {} Realm.Load()");

        Assert.Equal([next, strength, 9d, enemy, true], RunAll("return Army.state, Army.strength, Army.place.z, Army.goal.foe, Army.load.wood == Load"));
        Assert.Equal([0.3, 0d], RunAll("return Armies.enemies.king, Armies.enemies.robbers"));
    }

    [Fact]
    public void ArmiesOfOldSaves_KeepTheirPositions()
    {
        Run("Armies.Load { 1, { 0.1, 2984, 2649 }, 0.5, 1 }");

        Assert.Equal(["home", "camp", 0.1, 2649d], RunAll("return Armies[1].state, Armies[2].state, Armies[2].strength, Armies[2].place.z"));
        Assert.Equal([0.5, 1d], RunAll("return Armies[3].strength, Armies.enemies.king"));
    }
}
