using System.Collections;
using System.Text.Json;
using GameEngine.ResNS;
using GameEngine.Utils;

namespace GameEngine.SoundNS;

/// <summary>A bank is a bundle with its sounds and, as its main asset, the text that lists its events.</summary>
internal sealed partial class SoundRuntime
{
    private const string Folder = "Audio/Bank/";

    /// <summary>None for those on their way, and for those that failed.</summary>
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
        if (bundle == null)
        {
            TellFailed(name);
        }
        else
        {
            // Decoded beside the game, so that the first click is not late.
            foreach (var asset in bundle.AssetNames)
                yield return bundle.LoadAsync(asset);
        }

        if (bundle != null && (_isDisposed || !TryAdd(name, bundle)))
            bundle.Close(destroyAssets: true);
        if (--_loading == 0)
            ForgetUnknown();
    }

    private bool TryAdd(string name, Bundle bundle)
    {
        try
        {
            var text = bundle.Load<TextAsset>(name);
            if (text == null)
                throw new InvalidDataException("the bank has no list of events");

            var file = BankFile.Read(text.Text);
            foreach (var (path, buses) in file.Vcas)
            {
                foreach (var bus in buses)
                    FindVca(path)!.Add(FindBus(bus)!);
            }

            foreach (var info in file.Events)
                AddEvent(info, bundle);
            _banks[name] = bundle;
            return true;
        }
        catch (Exception error) when (error is JsonException or InvalidDataException or NullReferenceException)
        {
            TellFailed(name);
            return false;
        }
    }

    private static void TellFailed(string name) => GameLogger.Error("The sound bank {0} can't be loaded.", name);

    private void AddEvent(EventInfo info, Bundle bundle)
    {
        if (!_events.TryGetValue(info.Path, out var known))
            _events[info.Path] = known = new SoundEvent(info.Path, random);
        var clips = info.Layers.Select(layer => layer.Sounds.Select(sound => bundle.Load<AudioClip>(sound)).OfType<AudioClip>().ToArray());
        known.Fill(info, FindBus(info.Bus)!.Node, [.. clips]);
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
        }
    }
}
