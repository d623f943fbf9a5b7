namespace GameEngine.SoundNS;

public static partial class SoundManager
{
    public static void PlayOneShot(string? eventName) => MakeInstance(eventName)?.Start();

    /// <param name="position">In world space.</param>
    public static void PlayOneShot(string? eventName, Vector3 position) => MakeInstance(eventName, position)?.Start();

    /// <summary>Plays an event that follows an object.</summary>
    public static void PlayOneShotAttached(string? eventName, SceneObject? go) =>
        MakeInstance(eventName, target: go == null ? null : go.Transform)?.Start();

    /// <summary>Starts an event that can be stopped and changed. Returns null if the event is unknown or the sound is off.</summary>
    public static SoundInstance? Play(string? eventName)
    {
        if (MakeInstance(eventName) is not { } instance)
            return null;

        instance.Start();
        return new SoundInstance(instance);
    }

    /// <summary>Plays an event at an object's position until the object is disabled.</summary>
    public static void PlayAttached(SceneObject? go, string eventName)
    {
        if (!CanPlay || go == null)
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

    /// <summary>Returns null if the sound is off or the event is unknown. Each unknown event is logged once.</summary>
    internal static EventInstance? MakeInstance(string? eventName, Vector3? position = null, Transform? target = null)
    {
        if (!CanPlay)
            return null;
        if (Runtime!.FindEvent(eventName) is { } found)
            return MakeInstance(found, position, target);

        if (!string.IsNullOrEmpty(eventName))
            TellUnknown(eventName);
        return null;
    }

    /// <summary>Logs an unknown event, once per name.</summary>
    internal static void TellUnknown(string eventName)
    {
        // Banks that wait for their content packs may contain the event, so don't log it yet.
        if (s_banksByPack is not { Count: > 0 } && s_unknownEvents.Add(eventName))
            GameConsole.Warn($"No sound bank has the event {eventName}.");
    }

    internal static EventInstance MakeInstance(SoundEvent found, Vector3? position = null, Transform? target = null) =>
        new(Engine.Current.Sound, found) { Position = position, Target = target };
}
