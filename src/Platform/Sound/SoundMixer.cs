using System.Collections.Concurrent;

namespace Platform;

/// <summary>Mixes all voices. Any thread can add voices, but only one mixes at a time.</summary>
internal sealed class SoundMixer
{
    /// <summary>Sound frames per second. Each has one sample per channel.</summary>
    public const int SampleRate = 48000;

    /// <summary>Number of frames per block. Volume changes are spread over a block so that they don't click.</summary>
    public const int FramesPerBlock = 256;

    /// <summary>Louder samples are compressed to stay below 1 so that they aren't clipped.</summary>
    private const float CompressionThreshold = 0.8f;

    private readonly Lock _lock = new();
    private readonly ConcurrentQueue<PlayingVoice> _newVoices = new();
    private readonly List<PlayingVoice> _voices = [];
    private readonly float[] _leftSamples = new float[FramesPerBlock];
    private readonly float[] _rightSamples = new float[FramesPerBlock];

    /// <summary>Whether no voice is playing.</summary>
    public bool IsIdle => _newVoices.IsEmpty && _voices.Count == 0;

    public int MixedBlockCount { get; private set; }

    public void Add(PlayingVoice voice) => _newVoices.Enqueue(voice);

    /// <summary>Mixes the next block. The channels are interleaved.</summary>
    public void Mix(Span<float> block)
    {
        using var scope = _lock.EnterScope();
        MixedBlockCount++;
        while (_newVoices.TryDequeue(out var voice))
            _voices.Add(voice);

        Array.Clear(_leftSamples);
        Array.Clear(_rightSamples);
        for (var i = _voices.Count - 1; i >= 0; i--)
        {
            if (!_voices[i].Mix(_leftSamples, _rightSamples))
                _voices.RemoveAt(i);
        }

        for (var i = 0; i < FramesPerBlock; i++)
        {
            block[i * 2] = LimitSample(_leftSamples[i]);
            block[i * 2 + 1] = LimitSample(_rightSamples[i]);
        }
    }

    private static float LimitSample(float value)
    {
        const float range = 1 - CompressionThreshold;
        var magnitude = Math.Abs(value);
        return magnitude <= CompressionThreshold
            ? value
            : MathF.CopySign(CompressionThreshold + range * MathF.Tanh((magnitude - CompressionThreshold) / range), value);
    }
}
