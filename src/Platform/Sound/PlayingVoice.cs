namespace Platform;

/// <summary>A voice as the mixing thread sees it.</summary>
internal sealed class PlayingVoice(SoundVoice voice, Samples samples)
{
    /// <summary>Frames that the curve between two of them looks at.</summary>
    private const int Around = 4;
    private const float HighestPitch = 8;

    private readonly int _channels = Math.Min(samples.Channels, 2);

    /// <summary>Source frames, left and right by turns; the first one has been heard.</summary>
    private float[] _frames = new float[(SoundMixer.BlockFrames + Around) * 2];
    private int _count = 1;
    private bool _isAtEnd;

    /// <summary>Between the frames.</summary>
    private double _position;
    private float _fade = voice.FadeIn > 0 ? 0 : voice.CurrentFade.Volume;
    private SoundFade? _lastFade;
    private float _fadeStep;

    /// <summary>The volumes at the end of the last block; none before the first.</summary>
    private (float Left, float Right)? _volumes;

    /// <summary>Adds the next block; false once nothing follows.</summary>
    public bool Mix(Span<float> left, Span<float> right)
    {
        try
        {
            if (TryMix(left, right))
                return true;
        }
        catch (Exception exception)
        {
            GameConsole.Warn($"The sound {voice.Clip.Name} has ended early: {exception.Message}");
        }

        samples.Dispose();
        voice.MarkEnded();
        return false;
    }

    private bool TryMix(Span<float> left, Span<float> right)
    {
        var isHeld = voice.Output!.IsHeld;
        var isStopping = voice.CurrentFade.Ends;
        if (isStopping && _volumes == null)
            return false;
        if (isHeld && _volumes is null or (0, 0))
            return !isStopping;

        if (!isHeld)
            MoveFade();
        var volume = isHeld ? 0 : _fade * voice.Volume * voice.Output.TotalVolume;
        var after = (Left: volume * voice.Left, Right: volume * voice.Right);
        var before = _volumes ?? (voice.FadeIn > 0 ? (0, 0) : after);
        _volumes = after;

        var step = Math.Clamp(voice.Pitch, 0, HighestPitch) * samples.Rate / SoundMixer.Rate;
        Fill((int)(_position + step * left.Length) + Around);
        if (before != (0, 0) || after != (0, 0))
            AddUp(left, right, step, before, after);
        _position += step * left.Length;
        DropHeard();
        return !(_isAtEnd && _count <= 1) && !(isStopping && _fade == 0);
    }

    private void MoveFade()
    {
        var fade = voice.CurrentFade;
        if (_lastFade != fade)
        {
            var seconds = _lastFade == null && !fade.Ends ? voice.FadeIn : fade.Seconds;
            var blocks = Math.Max(seconds * SoundMixer.Rate / SoundMixer.BlockFrames, 1);
            var step = Math.Abs(fade.Volume - _fade) / blocks;
            _fadeStep = _lastFade is { Ends: true } ? Math.Max(_fadeStep, step) : step;
            _lastFade = fade;
        }

        _fade = _fade < fade.Volume ? Math.Min(_fade + _fadeStep, fade.Volume) : Math.Max(_fade - _fadeStep, fade.Volume);
    }

    /// <summary>Reads on until there are so many frames, or the end is reached; silence follows it.</summary>
    private void Fill(int count)
    {
        if (_frames.Length < count * _channels)
            Array.Resize(ref _frames, count * _channels);

        var hasBegunAnew = false;
        while (_count < count && !_isAtEnd)
        {
            var read = samples.Read(_frames.AsSpan(_count * _channels, (count - _count) * _channels));
            _count += read;
            if (read > 0)
            {
                hasBegunAnew = false;
            }
            else if (voice.Loops && !hasBegunAnew)
            {
                samples.Rewind();
                hasBegunAnew = true;
            }
            else
            {
                _isAtEnd = true;
            }
        }

        if (_count < count)
            _frames.AsSpan(_count * _channels, (count - _count) * _channels).Clear();
    }

    private void AddUp(Span<float> left, Span<float> right, double step, (float Left, float Right) before, (float Left, float Right) after)
    {
        var (volumeLeft, volumeRight) = before;
        var moveLeft = (after.Left - before.Left) / left.Length;
        var moveRight = (after.Right - before.Right) / left.Length;
        var position = _position;
        ReadOnlySpan<float> frames = _frames;
        for (var i = 0; i < left.Length; i++, position += step)
        {
            volumeLeft += moveLeft;
            volumeRight += moveRight;
            var first = (int)position;
            var part = (float)(position - first);
            if (_channels == 1)
            {
                var around = frames.Slice(first, Around);
                var value = Between(around[0], around[1], around[2], around[3], part);
                left[i] += value * volumeLeft;
                right[i] += value * volumeRight;
            }
            else
            {
                var around = frames.Slice(first * 2, Around * 2);
                left[i] += Between(around[0], around[2], around[4], around[6], part) * volumeLeft;
                right[i] += Between(around[1], around[3], around[5], around[7], part) * volumeRight;
            }
        }
    }

    private void DropHeard()
    {
        var heard = Math.Min((int)_position, _count);
        _frames.AsSpan(heard * _channels, (_count - heard) * _channels).CopyTo(_frames);
        _count -= heard;
        _position -= (int)_position;
    }

    /// <summary>A smooth curve through b and c, with the slopes of their neighbours.</summary>
    private static float Between(float a, float b, float c, float d, float part)
    {
        var slope = (c - a) * 0.5f;
        var third = (b - c) * 1.5f + (d - a) * 0.5f;
        var second = c - b - slope - third;
        return ((third * part + second) * part + slope) * part + b;
    }
}
