using GameEngine.Utils;

namespace AppCode.Tests.core.Numbers;

public sealed class MathUtilsTests
{
    [Theory]
    [InlineData(50, 10, 20, 15)]
    [InlineData(33, 0, 10, 3)]
    [InlineData(50, 20, 10, 15)]
    public void GetChanceFix_InterpolatesBetweenMinAndMax(int percent, int min, int max, int expected) =>
        Assert.Equal(expected, MathUtils.getChanceFix(percent, min, max));

    [Fact]
    public void Chances_AreCertainAtLimits()
    {
        using var game = new TestGame();

        Assert.All(Enumerable.Range(0, 1000), _ => Assert.True(MathUtils.getChance(1) && MathUtils.getChanceInt(99)));
        Assert.DoesNotContain(Enumerable.Range(0, 1000), _ => MathUtils.getChanceInt(-1));
        var positions = Enumerable.Range(0, 1000).Select(_ => MathUtils.getRandomPos(5)).ToArray();
        Assert.All(positions, position => Assert.True(position.Y == 0 && MathF.Max(MathF.Abs(position.X), MathF.Abs(position.Z)) <= 5));
        Assert.Contains(positions, static position => position is { X: < -4, Z: > 4 });
    }

    [Theory]
    [InlineData(1, 100, 0, false, true)]
    [InlineData(1.01f, 0, 0, false, false)]
    [InlineData(0, 0, 3, false, false)]
    [InlineData(0, 0, -2, false, true)]
    [InlineData(0, 0, -2, true, false)]
    [InlineData(1, 100, 0, true, false)]
    [InlineData(-1, 0, 2, false, true)]
    public void IsInBoxCheck_IgnoresHeights(float x, float y, float z, bool cutsBack, bool expected)
    {
        Assert.Equal(expected, MathUtils.isInBoxCheck(new(x, y, z), Vector3.Zero, new Vector3(0, 5, 1), 2, 3, 0, cutsBack));
        Assert.Equal(expected, MathUtils.isInBoxCheck(new(x, y, z), Vector3.Zero, 0, 2, 3, 0, cutsBack));
        Assert.Equal(expected, MathUtils.isInBoxCheck(new(-x, y, -z), Vector3.Zero, 180, 2, 3, 0, cutsBack));
    }

    [Fact]
    public void PackedNumbers_RoundTrip()
    {
        Assert.Equal(4294967298ul, MathUtils.ConvertToULONG(1, 2));
        Assert.Equal([1u, 2u], MathUtils.SplitULONG(4294967298));
    }

    [Fact]
    public void Colors_ConvertToAndFromHex()
    {
        Assert.Equal("FF8000", MathUtils.toHexEncoding(new Color(2, 0.5f, -1, 0)));
        Assert.Equal((Color)new Color32(0xFF, 0x80, 0, 0xFF), MathUtils.parseToColor("FF8000"));
        Assert.Equal(Color.White, MathUtils.parseToColor(""));
    }
}
