namespace TestTools;

/// <summary>A clock that only moves when the test moves it.</summary>
public sealed class ManualTime : TimeProvider
{
    private readonly DateTimeOffset _start = new(2026, 5, 4, 3, 2, 1, TimeSpan.Zero);
    private TimeSpan _passed;

    public override long TimestampFrequency => TimeSpan.TicksPerSecond;

    public override TimeZoneInfo LocalTimeZone => TimeZoneInfo.Utc;

    public override DateTimeOffset GetUtcNow() => _start + _passed;

    public override long GetTimestamp() => _passed.Ticks;

    public void Advance(double seconds) => _passed += TimeSpan.FromSeconds(seconds);
}
