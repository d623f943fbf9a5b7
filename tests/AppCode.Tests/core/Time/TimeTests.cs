using GameEngine.Utils;

namespace AppCode.Tests.core.Time;

public sealed class TimeTests : IDisposable
{
    /// <summary>Sunday, 2026-05-03, 00:00:30 on a UTC+8 clock.</summary>
    private const double SundayTimestamp = 1777737630;

    private readonly TestGame _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void UnixTimeStamp_IsIndependentOfTimeZone() =>
        Assert.Equal(new DateTimeOffset(2026, 5, 4, 3, 2, 1, TimeSpan.Zero).ToUnixTimeSeconds(), TimeUtils.UnixTimeStamp);

    [Theory]
    [InlineData(0, "1970 1 1 8 0 0 4 1")]
    [InlineData(SundayTimestamp, "2026 5 3 0 0 30 7 123")]
    public void GetDateTimeSplit_UsesUtc8(double timestamp, string expected)
    {
        TimeUtils.GetDateTimeSplit(
            timestamp, out var year, out var month, out var day, out var hour, out var minute, out var second, out var week, out var dayOfYear);

        Assert.Equal(expected, $"{year} {month} {day} {hour} {minute} {second} {week} {dayOfYear}");
    }

    [Fact]
    public void DateAndTimestampConversions_UseUtc8()
    {
        Assert.Equal(SundayTimestamp, TimeUtils.GetTimeByDate("2026-05-03 00:00:30"));
        Assert.Equal(30, TimeUtils.GetTodaySeconds(SundayTimestamp));
        Assert.Equal(518430, TimeUtils.GetThisWeekSeconds(SundayTimestamp));
        Assert.Equal("05-03  00：00", TimeUtils.GetChatTimeString(SundayTimestamp));
    }

    [Fact]
    public void TimeHelper_StaysConstantWithinFrame()
    {
        _game.Engine.Clock.TimeScale = 0.5f;
        _game.RunFrames(64);
        TimeHelper.Update();
        _game.RunFrames(64);

        Assert.Equal((0.5f, 1f, 1 / 128f), (TimeHelper.curTime, TimeHelper.curRealtime, TimeHelper.curDeltaTime));
        Assert.Equal(2, RealTime.time);
    }
}
