namespace GameEngine.SoundNS;

/// <summary>What a path stands for; empty until its bank is there.</summary>
internal sealed class SoundEvent(string path, GameRandom random)
{
    private readonly List<EventInstance> _waiting = [];
    private AudioClip[][] _clips = [];

    public string Path => path;

    /// <summary>None until the bank is there.</summary>
    public EventInfo? Info { get; private set; }

    /// <summary>Whether no bank turned out to have it.</summary>
    public bool IsLost { get; private set; }

    public SoundNode? Node { get; private set; }

    /// <summary>Takes over what its bank says, and begins what was started before.</summary>
    public void Fill(EventInfo info, SoundNode node, AudioClip[][] clips)
    {
        (Info, Node, _clips) = (info, node, clips);
        foreach (var instance in _waiting.ToArray())
            instance.Start();
        _waiting.Clear();
    }

    public bool IsWaiting(EventInstance instance) => _waiting.Contains(instance);

    public void Wait(EventInstance instance) => _waiting.Add(instance);

    public void StopWaiting(EventInstance instance) => _waiting.Remove(instance);

    public void StopWaiting() => _waiting.Clear();

    public void Lose()
    {
        IsLost = true;
        StopWaiting();
    }

    /// <summary>One of a layer's sounds; none for a layer without any.</summary>
    public AudioClip? PickClip(int layer) => _clips[layer] is { Length: > 0 } clips ? clips[random.Range(0, clips.Length)] : null;

    public float PickPitch(EventLayer layer) => 1 + random.Range(-layer.PitchSpread, layer.PitchSpread);
}
