namespace GameEngine.SoundNS;

/// <summary>
/// An event of a sound bank. Its playbacks (<see cref="SoundEventInstance"/>) share its sounds and settings, which are only available
/// once the bank is loaded.
/// </summary>
internal sealed class SoundEvent(string path, GameRandom random)
{
    private readonly List<SoundEventInstance> _waitingInstances = [];
    private AudioClip[][] _clipsByLayer = [];

    public string Path => path;

    /// <summary>Null until the bank is loaded.</summary>
    public SoundEventInfo? Info { get; private set; }

    /// <summary>Whether all banks are loaded and none contains the event.</summary>
    public bool IsMissing { get; private set; }

    public SoundNode? Node { get; private set; }

    /// <summary>Sets the data from the event's bank, and starts the instances that have waited for it.</summary>
    public void SetBankData(SoundEventInfo info, SoundNode node, AudioClip[][] clips)
    {
        (Info, Node, _clipsByLayer) = (info, node, clips);
        foreach (var instance in _waitingInstances.ToArray())
            instance.Start();
        _waitingInstances.Clear();
    }

    public bool IsWaiting(SoundEventInstance instance) => _waitingInstances.Contains(instance);

    public void StartWaiting(SoundEventInstance instance) => _waitingInstances.Add(instance);

    public void StopWaiting(SoundEventInstance instance) => _waitingInstances.Remove(instance);

    public void StopWaiting() => _waitingInstances.Clear();

    public void MarkMissing()
    {
        IsMissing = true;
        StopWaiting();
    }

    /// <summary>Returns a random sound of a layer, or null if the layer has none.</summary>
    public AudioClip? PickClip(int layerIndex) =>
        _clipsByLayer[layerIndex] is { Length: > 0 } clips ? clips[random.Range(0, clips.Length)] : null;

    public float PickPitch(SoundEventLayer layer) => 1 + random.Range(-layer.PitchSpread, layer.PitchSpread);
}
