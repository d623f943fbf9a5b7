using System.Globalization;
using GameEngine.UpdateSys;
using GameEngine.Utils;
using Plugins.Common;

namespace GameEngine.SoundNS;

/// <summary>Plays all sounds for the scripts. A restart of the game stops them. Main thread only.</summary>
[LuaVisible]
public static class SoundManager
{
    private const string MasterBusPath = "bus:/";

    /// <summary>Creates and starts the sound runtime, or throws if that fails. Tests replace this function.</summary>
    internal static Func<ISoundRuntime> s_createRuntime = static () => new SoundRuntime(Engine.Current.Sound, Engine.Current.Random);

    private static readonly HashSet<string> s_loggedUnknownEvents = [];

    private static readonly SessionSingleton<ISoundRuntime> s_runtime = new(static () => s_createRuntime(), static runtime =>
    {
        runtime.Dispose();
        (s_areBanksReady, s_isEnabled, s_deferredBanksByPack) = (false, true, null);
        s_shouldWarnAboutInit = true;
        s_loggedUnknownEvents.Clear();
    });

    private static bool s_areBanksReady;

    /// <summary>True until <see cref="Init"/> is called or the warning has been logged.</summary>
    private static bool s_shouldWarnAboutInit = true;

    /// <summary>Names of the banks that wait for a content pack, by the pack's ID.</summary>
    private static Dictionary<int, List<string>>? s_deferredBanksByPack;

    private static bool s_isEnabled = true;

    /// <summary>Whether the sound is turned on. Scripts set this with <see cref="SetOpen"/>.</summary>
    public static bool Open => s_isEnabled;

    /// <summary>Null until the sound system has started.</summary>
    internal static ISoundRuntime? Runtime => s_runtime.ValueOrNull;

    internal static bool CanPlay => s_areBanksReady && s_isEnabled;

    /// <summary>Starts the sound system and loads the banks that the scripts list. Can be called again after a failure.</summary>
    public static void Init()
    {
        if (s_areBanksReady)
            return;

        s_shouldWarnAboutInit = false;
        try
        {
            _ = s_runtime.Value;
        }
        catch (Exception error)
        {
            GameLogger.Error("The sound system failed to start: {0}", error.Message);
            return;
        }

        LuaScriptMgr.Instance.DoString("require 'Config/Audio/AudioBankList'");
        using (var list = LuaScriptMgr.Instance.GetLuaTable("AudioBankList"))
        {
            foreach (var (key, names) in list?.Pairs() ?? [])
                LoadOrDeferBanks(Convert.ToString(key, CultureInfo.InvariantCulture)!, names as ILuaTable);
        }

        s_areBanksReady = true;
    }

    /// <summary>Loads the banks that have waited for a content pack.</summary>
    public static void LoadBanksInDLC(int dlcId)
    {
        if (s_areBanksReady && s_deferredBanksByPack?.Remove(dlcId, out var names) == true)
            names.ForEach(Runtime!.LoadBank);
    }

    /// <summary>
    /// Turns the sound on or off. Turning it off stops all events, and turning it on doesn't resume them. While it is off, calls that
    /// change volumes, mute or pause have no effect.
    /// </summary>
    public static void SetOpen(bool open)
    {
        if (!open)
            Runtime?.StopBus(MasterBusPath);
        s_isEnabled = open;
    }

    public static void PauseAllEvents(bool paused)
    {
        if (GetBus(MasterBusPath) is { } bus)
            bus.Node.IsPaused = paused;
    }

    public static void MuteAllEvents(bool muted) => MuteBus(MasterBusPath, muted);

    public static void StopAllEvents() => StopBus(MasterBusPath);

    public static void MuteBus(string? name, bool mute)
    {
        if (GetBus(name) is { } bus)
            bus.Node.IsMuted = mute;
    }

    /// <summary>Stops all events of the bus at once, without fading out.</summary>
    public static void StopBus(string? name)
    {
        if (CanPlay)
            Runtime!.StopBus(name);
    }

    public static void SetBusVolume(string? name, float volume)
    {
        if (float.IsFinite(volume) && GetBus(name) is { } bus)
            bus.Volume = volume;
    }

    public static void SetVCAVolume(string? name, float volume)
    {
        if (float.IsFinite(volume) && CanPlay && Runtime!.GetVca(name) is { } vca)
            vca.Volume = volume;
    }

    /// <summary>Makes all buttons in an object and its descendants play a sound when they are clicked.</summary>
    /// <param name="exceptNames">Names of objects that don't get a sound.</param>
    public static void BindButtonSound(SceneObject? obj, string eventName, string[]? exceptNames)
    {
        BindSound<Button>(obj, exceptNames, UIHelperType.Button, eventName);
        BindSound<UButton>(obj, exceptNames, UIHelperType.UButton, eventName);
    }

    /// <summary>Makes all toggles in an object and its descendants play a sound when they change.</summary>
    public static void BindToggleSound(SceneObject? obj, string eventName, string[]? exceptNames) =>
        BindSound<Toggle>(obj, exceptNames, UIHelperType.Toggle, eventName);

    public static void PlayOneShot(string? eventName) => CreateInstance(eventName)?.Start();

    /// <param name="position">In world space.</param>
    public static void PlayOneShot(string? eventName, Vector3 position) => CreateInstance(eventName, position)?.Start();

    /// <summary>Plays an event at an object's position, even while the object moves.</summary>
    public static void PlayOneShotAttached(string? eventName, SceneObject? go)
    {
        if (go != null)
            CreateInstance(eventName, followedTransform: go.Transform)?.Start();
    }

    /// <summary>
    /// Starts an event that can be stopped and changed. To start it again, call this again. Returns null if the event is unknown or the
    /// sound is off.
    /// </summary>
    public static SoundInstance? Play(string? eventName)
    {
        if (CreateInstance(eventName) is not { } instance)
            return null;

        instance.Start();
        return new SoundInstance(instance);
    }

    /// <summary>Plays an event at an object's position until the object is disabled.</summary>
    public static void PlayAttached(SceneObject? go, string eventName)
    {
        if (!CheckCanPlay(eventName) || go == null)
            return;

        var emitter = UGUITools.AddMissingComponent<SoundEmitter>(go);
        emitter.eventName = eventName;
        emitter.stopsWhenDisabled = true;
        emitter.Play();
    }

    public static void StopAttached(SceneObject? go)
    {
        var emitter = CanPlay && go != null ? go.GetComponent<SoundEmitter>() : null;
        if (emitter != null)
            emitter.Stop();
    }

    public static Vector3 GetListenerPosition() => Runtime?.Listeners[0].Position ?? Vector3.Zero;

    public static int GetListenerCount() => Runtime?.Listeners.Count ?? 0;

    /// <summary>Returns the new listener's index.</summary>
    public static int AddListener()
    {
        if (Runtime == null)
            return 0;

        Runtime.AddListener();
        return Runtime.Listeners.Count - 1;
    }

    /// <summary>Removes the last listener, but never the first one.</summary>
    public static void RemoveListener() => Runtime?.RemoveListener();

    /// <summary>Moves a listener. Scripts call this when the camera moves.</summary>
    public static void SetListenerPosition(int index, Vector3 pos, Vector3 forward, Vector3 up)
    {
        if ((uint)index >= (uint)GetListenerCount())
            return;

        var listener = Runtime!.Listeners[index];
        (listener.Position, listener.Forward, listener.Up) = (pos, forward, up);
    }

    /// <summary>Adds or removes a second listener, for a small battle that is shown beside the map.</summary>
    public static void OpenMiniBattleListener(bool open)
    {
        if (Runtime == null)
            return;

        var count = open ? 2 : 1;
        while (Runtime.Listeners.Count < count)
            Runtime.AddListener();
        while (Runtime.Listeners.Count > count)
            Runtime.RemoveListener();
    }

    /// <summary>Returns null if the sound is off or the event is unknown. Each unknown event is logged once.</summary>
    internal static SoundEventInstance? CreateInstance(string? eventName, Vector3? position = null, Transform? followedTransform = null)
    {
        if (!CheckCanPlay(eventName))
            return null;
        if (Runtime!.FindEvent(eventName) is { } found)
            return CreateInstance(found, position, followedTransform);

        if (!string.IsNullOrEmpty(eventName))
            LogUnknownEvent(eventName);
        return null;
    }

    /// <summary>Logs an unknown event, once per name.</summary>
    internal static void LogUnknownEvent(string eventName)
    {
        // Banks that wait for their content packs may contain the event, so don't log it yet.
        if (s_deferredBanksByPack is not { Count: > 0 } && s_loggedUnknownEvents.Add(eventName))
            GameConsole.Warn($"No sound bank in AudioBankList contains the event {eventName}.");
    }

    internal static SoundEventInstance CreateInstance(
        SoundEvent soundEvent, Vector3? position = null, Transform? followedTransform = null) =>
        new(Engine.Current.Sound, soundEvent) { Position = position, FollowedTransform = followedTransform };

    /// <summary>Returns <see cref="CanPlay"/>. If a script forgot to call <see cref="Init"/>, logs a warning once.</summary>
    private static bool CheckCanPlay(string? eventName)
    {
        if (s_shouldWarnAboutInit && s_isEnabled)
        {
            s_shouldWarnAboutInit = false;
            GameConsole.Warn($"The sound {eventName} is not played: call SoundManager.Init first.");
        }

        return CanPlay;
    }

    /// <param name="packKey">ID of the content pack that contains the banks; 0 for the base game.</param>
    private static void LoadOrDeferBanks(string packKey, ILuaTable? bankNames)
    {
        using (bankNames)
        {
            var names = (bankNames?.ToArray() ?? []).Select(static name => Convert.ToString(name, CultureInfo.InvariantCulture)!);
            var isNumber = int.TryParse(packKey, NumberStyles.Integer, CultureInfo.InvariantCulture, out var pack);
            var isAvailable = isNumber && (pack == 0 || DLCManager.Instance.GetDLCState(pack) == DLCManager.DLC_STATE_DOWNLOADED);
            if (!Driver.IS_MINI_PACK || isAvailable)
            {
                foreach (var name in names)
                    Runtime!.LoadBank(name);
                return;
            }

            s_deferredBanksByPack ??= [];
            s_deferredBanksByPack.GetOrAdd(pack).AddRange(names);
        }
    }

    private static SoundBus? GetBus(string? name) => CanPlay ? Runtime!.GetBus(name) : null;

    private static void BindSound<T>(SceneObject? root, string[]? excludedNames, UIHelperType helperType, string eventName)
        where T : Component
    {
        if (Runtime == null || !s_isEnabled || root == null)
            return;

        var controls = new List<T>();
        root.GetAllInChildren(controls, includeInactive: true);
        foreach (var control in controls)
        {
            if (excludedNames?.Contains(control.Name) == true)
                continue;

            // An existing emitter keeps its own event.
            var emitter = control.GetComponent<SoundEmitter>();
            if (emitter == null)
            {
                emitter = control.AddComponent<SoundEmitter>();
                (emitter.helperType, emitter.eventName) = (helperType, eventName);
            }

            emitter.Bind();
        }
    }
}
