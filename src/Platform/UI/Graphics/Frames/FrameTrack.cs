namespace Platform;

internal sealed class FrameTrack
{
    private Rect[] _frames = [];
    private bool _loops;
    private double _time;

    public void Play(Rect[] frames, bool loops) => (_frames, _loops, _time) = (frames, loops, 0);

    /// <summary>Advances the time. Returns whether the frame has changed.</summary>
    public bool Advance(float seconds, float rate)
    {
        if (_frames.Length < 2)
            return false;

        var before = GetFrameIndex(rate);
        _time += seconds;
        return GetFrameIndex(rate) != before;
    }

    /// <summary>Returns the current frame. An animation that doesn't loop stays at its last frame.</summary>
    public Rect? GetFrame(float rate) => _frames.Length == 0 ? null : _frames[GetFrameIndex(rate)];

    private int GetFrameIndex(float rate)
    {
        var elapsedFrames = (long)(_time * rate);
        return (int)(_loops ? elapsedFrames % _frames.Length : Math.Min(elapsedFrames, _frames.Length - 1));
    }
}
