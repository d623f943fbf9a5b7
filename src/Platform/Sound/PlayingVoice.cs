namespace Platform;

/// <summary>The part of a voice's state that only the mixing thread uses.</summary>
internal sealed class PlayingVoice(SoundVoice voice, SoundDecoder decoder)
{
    private const int InterpolationFrameCount = 4;
    private const float MaxPitch = 8;

    private readonly int _channels = Math.Min(decoder.Channels, 2);

    /// <summary>Decoded frames, with interleaved channels. The first was already played, but the interpolation still needs it.</summary>
    private float[] _frames = new float[(SoundMixer.FramesPerBlock + InterpolationFrameCount) * 2];
    private int _frameCount = 1;
    private bool _isAtEnd;

    /// <summary>Position in the frames, usually between two of them.</summary>
    private double _framePosition;
    private float _fadeInVolume = voice.FadeInSeconds > 0 ? 0 : 1;
    private float _fadeVolume = voice.CurrentFade.Volume;
    private SoundFade? _lastFade;
    private float _fadeStep;

    /// <summary>The volumes at the end of the last block. Null before the first block.</summary>
    private (float Left, float Right)? _lastBlockVolumes;

    /// <summary>Adds the voice's next block. Returns false once the voice has ended.</summary>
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

        decoder.Dispose();
        voice.MarkEnded();
        return false;
    }

    private bool TryMix(Span<float> left, Span<float> right)
    {
        var isPaused = voice.OutputNode!.IsPausedInHierarchy;
        var isStopping = voice.CurrentFade.EndsVoice;
        if (isStopping && _lastBlockVolumes == null)
            return false;
        if (isPaused && _lastBlockVolumes is null or (0, 0))
            return !isStopping;

        if (!isPaused)
            AdvanceFade();
        var volume = isPaused ? 0 : _fadeInVolume * _fadeVolume * voice.Volume * voice.OutputNode.TotalVolume;
        var after = (Left: volume * voice.LeftGain, Right: volume * voice.RightGain);
        var before = _lastBlockVolumes ?? (voice.FadeInSeconds > 0 ? (0, 0) : after);
        _lastBlockVolumes = after;

        var step = Math.Clamp(voice.Pitch, 0, MaxPitch) * decoder.SampleRate / SoundMixer.SampleRate;
        ReadFrames((int)(_framePosition + step * left.Length) + InterpolationFrameCount);
        if (before != (0, 0) || after != (0, 0))
            AddSamples(left, right, step, before, after);
        _framePosition += step * left.Length;
        DropPlayedFrames();
        return !(_isAtEnd && _frameCount <= 1) && !(isStopping && _fadeVolume == 0);
    }

    private void AdvanceFade()
    {
        // A voice that is stopped during its fade-in must not get louder.
        var fade = voice.CurrentFade;
        if (_fadeInVolume < 1 && !fade.EndsVoice)
            _fadeInVolume = Math.Min(_fadeInVolume + SoundMixer.FramesPerBlock / (voice.FadeInSeconds * SoundMixer.SampleRate), 1);

        if (_lastFade != fade)
        {
            var seconds = _lastFade == null ? 0 : fade.Seconds;
            var blocks = Math.Max(seconds * SoundMixer.SampleRate / SoundMixer.FramesPerBlock, 1);
            var step = Math.Abs(fade.Volume - _fadeVolume) / blocks;
            _fadeStep = _lastFade is { EndsVoice: true } ? Math.Max(_fadeStep, step) : step;
            _lastFade = fade;
        }

        _fadeVolume = _fadeVolume < fade.Volume ? Math.Min(_fadeVolume + _fadeStep, fade.Volume) : Math.Max(_fadeVolume - _fadeStep, fade.Volume);
    }

    /// <summary>Reads until there are enough frames. Past the end of the sound, adds silence.</summary>
    private void ReadFrames(int count)
    {
        if (_frames.Length < count * _channels)
            Array.Resize(ref _frames, count * _channels);

        var hasRewound = false;
        while (_frameCount < count && !_isAtEnd)
        {
            var read = decoder.Read(_frames.AsSpan(_frameCount * _channels, (count - _frameCount) * _channels));
            _frameCount += read;
            if (read > 0)
            {
                hasRewound = false;
            }
            else if (voice.Loops && !hasRewound)
            {
                decoder.Rewind();
                hasRewound = true;
            }
            else
            {
                _isAtEnd = true;
            }
        }

        if (_frameCount < count)
            _frames.AsSpan(_frameCount * _channels, (count - _frameCount) * _channels).Clear();
    }

    private void AddSamples(
        Span<float> left, Span<float> right, double positionStep,
        (float Left, float Right) startVolumes, (float Left, float Right) endVolumes)
    {
        var (volumeLeft, volumeRight) = startVolumes;
        var leftStep = (endVolumes.Left - startVolumes.Left) / left.Length;
        var rightStep = (endVolumes.Right - startVolumes.Right) / left.Length;
        var position = _framePosition;
        ReadOnlySpan<float> frames = _frames;
        for (var i = 0; i < left.Length; i++, position += positionStep)
        {
            volumeLeft += leftStep;
            volumeRight += rightStep;
            var first = (int)position;
            var fraction = (float)(position - first);
            if (_channels == 1)
            {
                var neighbors = frames.Slice(first, InterpolationFrameCount);
                var value = Interpolate(neighbors[0], neighbors[1], neighbors[2], neighbors[3], fraction);
                left[i] += value * volumeLeft;
                right[i] += value * volumeRight;
            }
            else
            {
                var neighbors = frames.Slice(first * 2, InterpolationFrameCount * 2);
                left[i] += Interpolate(neighbors[0], neighbors[2], neighbors[4], neighbors[6], fraction) * volumeLeft;
                right[i] += Interpolate(neighbors[1], neighbors[3], neighbors[5], neighbors[7], fraction) * volumeRight;
            }
        }
    }

    private void DropPlayedFrames()
    {
        var played = Math.Min((int)_framePosition, _frameCount);
        _frames.AsSpan(played * _channels, (_frameCount - played) * _channels).CopyTo(_frames);
        _frameCount -= played;
        _framePosition -= (int)_framePosition;
    }

    /// <summary>Catmull-Rom interpolation between b and c.</summary>
    private static float Interpolate(float a, float b, float c, float d, float fraction)
    {
        var slope = (c - a) * 0.5f;
        var cubic = (b - c) * 1.5f + (d - a) * 0.5f;
        var quadratic = c - b - slope - cubic;
        return ((cubic * fraction + quadratic) * fraction + slope) * fraction + b;
    }
}
