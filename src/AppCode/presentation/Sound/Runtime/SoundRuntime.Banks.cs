using System.Collections;
using System.Text.Json;
using GameEngine.ResNS;
using GameEngine.Utils;

namespace GameEngine.SoundNS;

// A bank is a bundle with its sounds and, as its main asset, the text that lists its events.
internal sealed partial class SoundRuntime
{
    private const string Folder = "Audio/Bank/";

    /// <summary>None for those on their way.</summary>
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
        // Decoded beside the game, so that the first click is not late.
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

    /// <summary>Makes a bank's events known: all of them, or none and false when it is damaged.</summary>
    private bool TryAdd(Bundle bundle, string name)
    {
        var text = bundle.Load<TextAsset>(name);
        if (text == null)
            return false;

        try
        {
            var file = BankFile.Read(text.Text);
            var turns = file.Vcas.SelectMany(pair => pair.Value.Select(bus => (Vca: Known(FindVca(pair.Key)), Bus: Known(FindBus(bus))))).ToArray();
            var events = file.Events.Select(info => (Info: info, Known(FindBus(info.Bus)).Node, Clips: FindClips(info, bundle))).ToArray();
            foreach (var (vca, bus) in turns)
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

    private static T Known<T>(T? knob) where T : class => knob ?? throw new InvalidDataException("there is no such bus or VCA");

    private static AudioClip[][] FindClips(EventInfo info, Bundle bundle) =>
        [.. info.Layers.Select(layer => layer.Sounds.Select(sound => FindClip(info, bundle, sound)).OfType<AudioClip>().ToArray())];

    /// <summary>The others of the event sound also without this one.</summary>
    private static AudioClip? FindClip(EventInfo info, Bundle bundle, string sound)
    {
        var clip = bundle.Load<AudioClip>(sound);
        if (clip == null)
            GameLogger.Error("The event {0} lacks its sound {1}.", info.Path, sound);
        return clip;
    }

    /// <summary>What was asked for, but is in no bank, will not come any more.</summary>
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
