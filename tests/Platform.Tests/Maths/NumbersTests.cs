namespace Platform.Tests.Maths;

public class NumbersTests
{
    [Theory]
    [InlineData(2.9, 2)]
    [InlineData(-2.9, -2)]
    [InlineData(2147483647.9, int.MaxValue)]
    [InlineData(2147483648.0, int.MinValue)]
    [InlineData(double.PositiveInfinity, int.MinValue)]
    [InlineData(double.NaN, int.MinValue)]
    public void Truncate_RoundsTowardsZero(double value, int expected) =>
        Assert.Equal(expected, DeterministicMath.Truncate(value));
}
