namespace GameEngine.SoundNS;

/// <summary>Plays the events of sound banks with the platform's voices.</summary>
internal sealed partial class SoundRuntime(SoundSystem sound, GameRandom random) : ISoundRuntime
{
    private const string BusPrefix = "bus:/";
    private const string VcaPrefix = "vca:/";

    /// <summary>Parent node of everything that this runtime plays.</summary>
    private readonly SoundNode _root = sound.Master.AddChild();
    private readonly Dictionary<string, SoundEvent> _events = [];
    private readonly Dictionary<string, SoundBus> _buses = [];
    private readonly Dictionary<string, SoundVca> _vcas = [];

    public IReadOnlyList<SoundListener> Listeners => sound.Listeners;

    public SoundListener AddListener() => sound.AddListener();

    public void RemoveListener() => sound.RemoveListener();

    public SoundEvent? FindEvent(string? path)
    {
        if (path == null)
            return null;
        if (_events.TryGetValue(path, out var found))
            return found;

        // A bank that is still being loaded may contain the event.
        return _loading == 0 ? null : GetEvent(path);
    }

    public SoundBus? FindBus(string? path)
    {
        if (path?.StartsWith(BusPrefix, StringComparison.Ordinal) != true)
            return null;
        if (!_buses.TryGetValue(path, out var bus))
            _buses[path] = bus = new SoundBus(path == BusPrefix ? _root : ParentOf(path).Node.AddChild());
        return bus;
    }

    public SoundVca? FindVca(string? path)
    {
        if (path?.StartsWith(VcaPrefix, StringComparison.Ordinal) != true)
            return null;
        if (!_vcas.TryGetValue(path, out var vca))
            _vcas[path] = vca = new SoundVca();
        return vca;
    }

    public void StopBus(string? path)
    {
        FindBus(path)?.Node.Stop();
        if (path != BusPrefix)
            return;

        foreach (var waiting in _events.Values)
            waiting.StopWaiting();
    }

    public void Dispose()
    {
        _isDisposed = true;
        StopBus(BusPrefix);
        while (sound.Listeners.Count > 1)
            sound.RemoveListener();
        foreach (var bank in _banks.Values)
        {
            if (bank != null)
                bank.Close(destroyAssets: true);
        }
    }

    private SoundEvent GetEvent(string path) =>
        _events.TryGetValue(path, out var found) ? found : _events[path] = new SoundEvent(path, random);

    /// <summary>Returns the parent bus: "bus:/Music" for "bus:/Music/Battle".</summary>
    private SoundBus ParentOf(string path) => FindBus(path[..Math.Max(path.LastIndexOf('/'), BusPrefix.Length)])!;
}
