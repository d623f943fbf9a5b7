using GameEngine.Utils;

namespace AppCode.Tests.core.Numbers;

public sealed class RandomUtilsTests : IDisposable
{
    public void Dispose() => RandomUtils.InitSeed(0);

    [Theory]
    [InlineData(0, 0, 5)]
    [InlineData(999, 1, 14)]
    [InlineData(0, 1, 743)]
    [InlineData(103, 0, 779)]
    [InlineData(719, 0, 779)]
    public void GetRandomK_ReadsTableFromEitherEnd(int uid, int type, int expected)
    {
        RandomUtils.InitSeed(0);
        Assert.Equal(expected, RandomUtils.GetRandomK(uid, type));
    }

    [Fact]
    public void RandomTable_ContainsEachNumberOnce_ExceptForOneDuplicate()
    {
        RandomUtils.InitSeed(0);
        var table = Enumerable.Range(0, 1000).Select(i => RandomUtils.GetRandomK(i, 0)).ToArray();

        Assert.Equal([512], Enumerable.Range(1, 1000).Except(table));
        // All devices must generate the same maps from these numbers.
        Assert.Equal(249989884, table.Select((number, i) => (long)number * i).Sum());
    }

    [Fact]
    public void RandomSequence_DependsOnSeed()
    {
        RandomUtils.InitSeed(10);

        Assert.Equal(83, RandomUtils.GetRandomInt());
        Assert.Equal(0.17f, RandomUtils.GetRandom());
        Assert.Equal(83, RandomUtils.GetRandom(4, 0));
    }

    [Fact]
    public void GetRandomVerStr_ReturnsTimeAndSixDigits()
    {
        using var game = new TestGame();

        var first = RandomUtils.GetRandomVerStr();
        Assert.Matches(@"^1777863721000\d{6}$", first);
        Assert.NotEqual(first, RandomUtils.GetRandomVerStr());
    }
}
