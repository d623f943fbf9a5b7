namespace Desktop;

/// <summary>Limits the frame rate.</summary>
internal sealed class FramePacer(TimeProvider timeProvider)
{
    /// <summary>Maximum time that <see cref="Thread.Sleep(TimeSpan)"/> oversleeps.</summary>
    private static readonly TimeSpan s_maxOversleep = TimeSpan.FromMilliseconds(1);

    private long _nextFrameTime = timeProvider.GetTimestamp();

    /// <param name="frameRate">Frames per second; 0 or less doesn't wait.</param>
    public void WaitForNextFrame(int frameRate)
    {
        var now = timeProvider.GetTimestamp();
        if (frameRate <= 0)
        {
            _nextFrameTime = now;
            return;
        }

        // Slightly less than a frame, since vsync sets the exact moment.
        var step = timeProvider.TimestampFrequency * 98 / 100 / frameRate;

        // After a late frame, the timing restarts from now. Otherwise a burst of frames would follow.
        _nextFrameTime = Math.Max(_nextFrameTime + step, now);
        var remaining = timeProvider.GetElapsedTime(now, _nextFrameTime);
        if (remaining > s_maxOversleep)
            Thread.Sleep(remaining - s_maxOversleep);
        while (timeProvider.GetTimestamp() < _nextFrameTime)
            Thread.SpinWait(20);
    }
}
