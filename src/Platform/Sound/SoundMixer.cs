using System.Collections.Concurrent;

namespace Platform;

/// <summary>Adds up all voices. One thread mixes at a time; any may add a voice.</summary>
internal sealed class SoundMixer
{
    /// <summary>Frames a second.</summary>
    public const int Rate = 48000;

    /// <summary>The frames that are mixed at once; changes of volume take as long, so that they don't click.</summary>
    public const int BlockFrames = 256;

    /// <summary>What is louder is pressed together up to 1, so that nothing is cut off.</summary>
    private const float Loud = 0.8f;

    private readonly Lock _turn = new();
    private readonly ConcurrentQueue<PlayingVoice> _new = new();
    private readonly List<PlayingVoice> _voices = [];
    private readonly float[] _left = new float[BlockFrames];
    private readonly float[] _right = new float[BlockFrames];

    /// <summary>Whether nothing plays.</summary>
    public bool IsIdle => _new.IsEmpty && _voices.Count == 0;

    /// <summary>How many blocks were mixed.</summary>
    public int Blocks { get; private set; }

    public void Add(PlayingVoice voice) => _new.Enqueue(voice);

    /// <summary>Writes the next block, left and right by turns.</summary>
    public void Mix(Span<float> block)
    {
        using var turn = _turn.EnterScope();
        Blocks++;
        while (_new.TryDequeue(out var voice))
            _voices.Add(voice);

        Array.Clear(_left);
        Array.Clear(_right);
        for (var i = _voices.Count - 1; i >= 0; i--)
        {
            if (!_voices[i].Mix(_left, _right))
                _voices.RemoveAt(i);
        }

        for (var i = 0; i < BlockFrames; i++)
        {
            block[i * 2] = Limit(_left[i]);
            block[i * 2 + 1] = Limit(_right[i]);
        }
    }

    private static float Limit(float value)
    {
        var size = Math.Abs(value);
        return size <= Loud ? value : MathF.CopySign(Loud + (1 - Loud) * MathF.Tanh((size - Loud) / (1 - Loud)), value);
    }
}
