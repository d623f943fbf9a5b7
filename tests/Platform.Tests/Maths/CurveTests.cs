namespace Platform.Tests.Maths;

public class CurveTests
{
    [Theory]
    [InlineData(-1, 2)]
    [InlineData(1, 2)]
    [InlineData(2, 4.25f)] // half way: (2 + 6) / 2 + (1 - 0) * 2 / 8
    [InlineData(3, 6)]
    [InlineData(9, 6)]
    [InlineData(float.NaN, 2)]
    public void Evaluate_InterpolatesBetweenKeys_AndClampsOutside(float time, float value) =>
        Assert.Equal(value, new Curve(new CurveKey(3, 6, 0, 5), new CurveKey(1, 2, 5, 1)).Evaluate(time));

    [Fact]
    public void Evaluate_WithoutKeys_IsZero() => Assert.Equal(0, new Curve().Evaluate(1));
}
