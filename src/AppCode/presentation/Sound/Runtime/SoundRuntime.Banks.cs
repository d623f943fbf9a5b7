using System.Collections;
using System.Text.Json;
using GameEngine.ResNS;
using GameEngine.Utils;

namespace GameEngine.SoundNS;

// A bank is a bundle of sounds. Its main asset is a text file that lists the events.
internal sealed partial class SoundRuntime
{
    private const string Folder = "Audio/Bank/";

    /// <summary>Null for banks that are being loaded.</summary>
    private readonly Dictionary<string, Bundle?> _banks = [];
    private int _loading;
    private bool _isDisposed;

    public void LoadBank(string name)
    {
        if (!_banks.TryAdd(name, null))
            return;

        _loading++;
        ResManager.Instance.SimLoadAB($"{Folder}{name}.assetbundle", (EngineObject? bundle) =>
            CoroutineHelper.Instance.StartCoroutine(nameof(SoundManager), TakeBank(name, bundle as Bundle)));
    }

    private IEnumerator TakeBank(string name, Bundle? bundle)
    {
        // Decode the sounds in the background, so that the first one plays without a delay.
        foreach (var asset in bundle != null ? bundle.AssetNames : [])
            yield return bundle!.LoadAsync(asset);

        if (bundle != null && !_isDisposed && TryAdd(bundle, name))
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

        if (--_loading == 0 && !_isDisposed)
            ForgetUnknown();
    }

    /// <summary>Registers a bank's events. If the bank is damaged, registers none and returns false.</summary>
    private bool TryAdd(Bundle bundle, string name)
    {
        var text = bundle.Load<TextAsset>(name);
        if (text == null)
            return false;

        try
        {
            var file = BankFile.Read(text.Text);
            var assignments = file.Vcas
                .SelectMany(pair => pair.Value.Select(bus => (Vca: Require(FindVca(pair.Key)), Bus: Require(FindBus(bus)))))
                .ToArray();
            var events = file.Events
                .Select(info => (Info: info, Require(FindBus(info.Bus)).Node, Clips: FindClips(info, bundle)))
                .ToArray();
            foreach (var (vca, bus) in assignments)
                vca.Add(bus);
            foreach (var (info, node, clips) in events)
                GetEvent(info.Path).Fill(info, node, clips);
            return true;
        }
        catch (Exception error) when (error is JsonException or InvalidDataException)
        {
            GameLogger.Error("The sound bank {0} has a mistake: {1}", name, error.Message);
            return false;
        }
    }

    private static T Require<T>(T? value) where T : class => value ?? throw new InvalidDataException("there is no such bus or VCA");

    private static AudioClip[][] FindClips(EventInfo info, Bundle bundle) =>
        [.. info.Layers.Select(layer => layer.Sounds.Select(sound => FindClip(info, bundle, sound)).OfType<AudioClip>().ToArray())];

    /// <summary>Returns null if the sound is missing. The event then plays its other sounds.</summary>
    private static AudioClip? FindClip(EventInfo info, Bundle bundle, string sound)
    {
        var clip = bundle.Load<AudioClip>(sound);
        if (clip == null)
            GameLogger.Error("The event {0} lacks its sound {1}.", info.Path, sound);
        return clip;
    }

    /// <summary>Discards requested events that are in no bank, once all banks are loaded.</summary>
    private void ForgetUnknown()
    {
        foreach (var (path, found) in _events.ToArray())
        {
            if (found.Info != null)
                continue;

            found.Lose();
            _events.Remove(path);
            SoundManager.TellUnknown(path);
        }
    }
}
