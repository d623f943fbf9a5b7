namespace Platform.Tests.Clocks;

public class GameClockTests
{
    [Theory]
    [InlineData(100, 100)]
    [InlineData(float.PositiveInfinity, 1000)]
    [InlineData(-1, 0)]
    [InlineData(float.NaN, 0)]
    public void HugeTimeScale_KeepsTimeFinite(float scale, float seconds)
    {
        var time = new ManualTime();
        var clock = new GameClock(time) { TimeScale = scale };
        for (var i = 0; i < 3; i++)
        {
            // A frame counts as at most a third of a second.
            time.Advance(5);
            clock.BeginFrame();
        }

        Assert.Equal(seconds, clock.Time, 0.01f);
    }
}
