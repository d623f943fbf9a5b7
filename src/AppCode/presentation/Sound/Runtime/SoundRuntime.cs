using System.Collections;
using System.Text.Json;
using GameEngine.ResNS;
using GameEngine.Utils;

namespace GameEngine.SoundNS;

/// <summary>
/// Plays the events of sound banks with the platform's voices. A bank is a bundle of sounds, with a <see cref="BankFile"/> that lists
/// the events.
/// </summary>
internal sealed class SoundRuntime(SoundSystem soundSystem, GameRandom random) : ISoundRuntime
{
    public const string BankFolder = "Audio/Bank/";
    public const string BusPrefix = "bus:/";
    public const string VcaPrefix = "vca:/";

    /// <summary>Parent node of everything that this runtime plays.</summary>
    private readonly SoundNode _root = soundSystem.Master.AddChild();

    private readonly Dictionary<string, SoundEvent> _events = [];
    private readonly Dictionary<string, SoundBus> _buses = [];
    private readonly Dictionary<string, SoundVca> _vcas = [];

    /// <summary>Null for banks that are being loaded.</summary>
    private readonly Dictionary<string, Bundle?> _banks = [];

    private int _loadingBankCount;
    private bool _isDisposed;

    public IReadOnlyList<SoundListener> Listeners => soundSystem.Listeners;

    public SoundListener AddListener() => soundSystem.AddListener();

    public void RemoveListener() => soundSystem.RemoveListener();

    public SoundEvent? FindEvent(string? path)
    {
        if (path == null)
            return null;
        if (_events.TryGetValue(path, out var found))
            return found;

        // A bank that is still being loaded may contain the event.
        return _loadingBankCount == 0 ? null : GetOrAddEvent(path);
    }

    public SoundBus? GetBus(string? path)
    {
        if (path?.StartsWith(BusPrefix, StringComparison.Ordinal) != true)
            return null;
        if (!_buses.TryGetValue(path, out var bus))
            _buses[path] = bus = new SoundBus(path == BusPrefix ? _root : GetParentBus(path).Node.AddChild());
        return bus;
    }

    public SoundVca? GetVca(string? path)
    {
        if (path?.StartsWith(VcaPrefix, StringComparison.Ordinal) != true)
            return null;
        if (!_vcas.TryGetValue(path, out var vca))
            _vcas[path] = vca = new SoundVca();
        return vca;
    }

    public void StopBus(string? path)
    {
        GetBus(path)?.Node.Stop();
        if (path != BusPrefix)
            return;

        foreach (var soundEvent in _events.Values)
            soundEvent.StopWaiting();
    }

    public void Dispose()
    {
        _isDisposed = true;
        StopBus(BusPrefix);
        while (soundSystem.Listeners.Count > 1)
            soundSystem.RemoveListener();
        foreach (var bank in _banks.Values)
        {
            if (bank != null)
                bank.Close(destroyAssets: true);
        }
    }

    public void LoadBank(string name)
    {
        if (!_banks.TryAdd(name, null))
            return;

        _loadingBankCount++;
        ResManager.Instance.SimLoadAB($"{BankFolder}{name}.assetbundle", (EngineObject? bundle) =>
            CoroutineHelper.Instance.StartCoroutine(nameof(SoundManager), LoadBankAssets(name, bundle as Bundle)));
    }

    private SoundEvent GetOrAddEvent(string path) =>
        _events.TryGetValue(path, out var found) ? found : _events[path] = new SoundEvent(path, random);

    /// <summary>Returns the parent bus: "bus:/Music" for "bus:/Music/Battle".</summary>
    private SoundBus GetParentBus(string path) => GetBus(path[..Math.Max(path.LastIndexOf('/'), BusPrefix.Length)])!;

    private IEnumerator LoadBankAssets(string name, Bundle? bundle)
    {
        // Load the sounds in the background so that registering the bank doesn't stall a frame.
        foreach (var asset in bundle != null ? bundle.AssetNames : [])
            yield return bundle!.LoadAsync(asset);

        if (bundle != null && !_isDisposed && TryRegisterBank(bundle, name))
        {
            _banks[name] = bundle;
        }
        else
        {
            _banks.Remove(name);
            if (bundle != null)
                bundle.Close(destroyAssets: true);
            if (!_isDisposed)
                GameLogger.Error("The sound bank {0} can't be loaded.", name);
        }

        if (--_loadingBankCount == 0 && !_isDisposed)
            RemoveUnknownEvents();
    }

    /// <summary>Registers a bank's events. If the bank is damaged, registers none and returns false.</summary>
    private bool TryRegisterBank(Bundle bundle, string name)
    {
        var text = bundle.Load<TextAsset>(name);
        if (text == null)
            return false;

        try
        {
            var file = BankFile.Parse(text.Bytes);
            foreach (var (vca, buses) in file.Vcas)
            {
                foreach (var bus in buses)
                    GetVca(vca)!.Add(GetBus(bus)!);
            }

            foreach (var info in file.Events)
                GetOrAddEvent(info.Path).SetBankData(info, GetBus(info.Bus)!.Node, FindClips(info, bundle));
            return true;
        }
        catch (JsonException error)
        {
            GameLogger.Error("The sound bank {0} is invalid: {1}", name, error.Message);
            return false;
        }
    }

    private static AudioClip[][] FindClips(SoundEventInfo info, Bundle bundle) =>
        [.. info.Layers.Select(layer => layer.Sounds.Select(sound => FindClip(info, bundle, sound)).OfType<AudioClip>().ToArray())];

    /// <summary>Returns null if the sound is missing. The event then plays its other sounds.</summary>
    private static AudioClip? FindClip(SoundEventInfo info, Bundle bundle, string soundName)
    {
        var clip = bundle.Load<AudioClip>(soundName);
        if (clip == null)
            GameLogger.Error("The event {0} lacks its sound {1}.", info.Path, soundName);
        return clip;
    }

    /// <summary>Discards requested events that are in no bank, once all banks are loaded.</summary>
    private void RemoveUnknownEvents()
    {
        foreach (var (path, found) in _events.ToArray())
        {
            if (found.Info != null)
                continue;

            found.MarkMissing();
            _events.Remove(path);
            SoundManager.LogUnknownEvent(path);
        }
    }
}
