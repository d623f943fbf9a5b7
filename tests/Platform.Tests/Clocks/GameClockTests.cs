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

    [Fact]
    public void ShaderTimes_StayExact_AfterWeeks()
    {
        var time = new ManualTime();
        var clock = new GameClock(time) { TimeScale = 1000 };
        for (var i = 0; i < 8000; i++)
        {
            time.Advance(1000);
            clock.BeginFrame();
        }

        clock.TimeScale = 1;
        var start = clock.ShaderTimes;
        time.Advance(0.01f);
        clock.BeginFrame();

        Assert.Equal(0.01f, clock.ShaderTimes.X - start.X, 0.003f);
        Assert.Equal(0.01f, clock.ShaderTimes.W - start.W, 0.003f);
    }
}
