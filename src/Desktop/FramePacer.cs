namespace Desktop;

/// <summary>Keeps the frames apart by even times.</summary>
internal sealed class FramePacer(TimeProvider time)
{
    /// <summary>Sleeping may take this much longer than asked for.</summary>
    private static readonly TimeSpan s_slack = TimeSpan.FromMilliseconds(1);

    private long _next = time.GetTimestamp();

    /// <param name="frameRate">Frames a second; 0 or less goes on at once.</param>
    public void Wait(int frameRate)
    {
        var now = time.GetTimestamp();
        if (frameRate <= 0)
        {
            _next = now;
            return;
        }

        // A little early, since the screen's own beat sets the exact moment.
        var step = time.TimestampFrequency * 98 / 100 / frameRate;

        // After a late frame the count begins anew, so that no burst of frames follows.
        _next = Math.Max(_next + step, now);
        var left = time.GetElapsedTime(now, _next);
        if (left > s_slack)
            Thread.Sleep(left - s_slack);
        while (time.GetTimestamp() < _next)
            Thread.SpinWait(20);
    }
}
