namespace Platform;

internal sealed class SpriteAnimationTrack
{
    private Rect[] _frames = [];
    private bool _isLooping;
    private double _time;

    public void Play(Rect[] frames, bool loop) => (_frames, _isLooping, _time) = (frames, loop, 0);

    /// <summary>Advances the time. Returns whether the frame has changed.</summary>
    public bool Advance(float seconds, float frameRate)
    {
        if (_frames.Length < 2)
            return false;

        var before = GetFrameIndex(frameRate);
        _time += seconds;
        return GetFrameIndex(frameRate) != before;
    }

    /// <summary>Returns the current frame. An animation that doesn't loop stays at its last frame.</summary>
    public Rect? GetFrame(float frameRate) => _frames.Length == 0 ? null : _frames[GetFrameIndex(frameRate)];

    private int GetFrameIndex(float frameRate)
    {
        var elapsedFrames = (long)(_time * frameRate);
        return (int)(_isLooping ? elapsedFrames % _frames.Length : Math.Min(elapsedFrames, _frames.Length - 1));
    }
}
