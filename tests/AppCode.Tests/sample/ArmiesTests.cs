namespace AppCode.Tests.sample;

public sealed class ArmiesTests : SampleTest
{
    public ArmiesTests() => Run("""
        Armies, Realm, Stores = require 'Game/Armies', require 'Game/Realm', require 'Game/Stores'
        Realm.Load()
        """);

    [Fact]
    public void Fights_CostMenAndBringLoot()
    {
        Run("""
            Army, Coins, Rounds = Armies[1], Stores.Get 'coin', 0
            repeat Ending, Rounds = Armies.Strike(Army, 'robbers'), Rounds + 1 until Ending
            """);
        Assert.Equal(["won", true, true], RunAll("return Ending, Army.strength < 1 and Rounds > 4, Stores.Get 'coin' > Coins"));
        Assert.Equal([0d, 1d], RunAll("return Armies.foes.robbers, Armies.foes.king"));

        Run("Left = Army.strength Realm.Save() Realm.Load()");
        Assert.Equal(true, Run("return math.abs(Army.strength - Left) < 1e-9"));
        Run("Realm.Step(200)");
        Assert.Equal(1d, Run("return Army.strength"));

        Run("Army.state, Army.place = 'march', { x = 7, z = 9 } Realm.Save() Realm.Load()");
        Assert.Equal(["camp", 1d, 9d], RunAll("return Army.state, Army.strength, Army.place.z"));

        Run("Army.strength = 0.21");
        Assert.Equal("lost", Run("return Armies.Strike(Army, 'king')"));
    }

    [Fact]
    public void Supplies_AreInTheStoresOnceTheyAreHome()
    {
        Run("Train, Wood = Armies[4], Stores.Get 'wood' Armies.Take(Train, 2, 4)");
        Assert.Equal([0d, 240d], RunAll("return Stores.Get 'wood' - Wood, Armies.Return(Train).wood"));
        Assert.Equal([240d, null], RunAll("return Stores.Get 'wood' - Wood, Armies.Take(Armies[1], 2, 4)"));
    }
}
