namespace GameEngine.SoundNS;

// Starting events.
public static partial class SoundManager
{
    public static void PlayOneShot(string? eventName) => MakeInstance(eventName)?.Start();

    /// <param name="position">In the world.</param>
    public static void PlayOneShot(string? eventName, Vector3 position) => MakeInstance(eventName, position)?.Start();

    /// <summary>Plays an event that follows an object.</summary>
    public static void PlayOneShotAttached(string? eventName, SceneObject? go) =>
        MakeInstance(eventName, target: go == null ? null : go.Transform)?.Start();

    /// <summary>Starts an event that can be stopped and changed; none when it is unknown or the sound is off.</summary>
    public static SoundInstance? Play(string? eventName)
    {
        if (MakeInstance(eventName) is not { } instance)
            return null;

        instance.Start();
        return new SoundInstance(instance);
    }

    /// <summary>Lets an object sound until it is disabled.</summary>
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

    /// <summary>None when the sound is off or the event is unknown; the console hears once of each unknown name.</summary>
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

    /// <summary>Once for each name.</summary>
    internal static void TellUnknown(string eventName)
    {
        // A bank that waits for its content pack may have it.
        if (s_banksByPack is not { Count: > 0 } && s_unknownEvents.Add(eventName))
            GameConsole.Warn($"No sound bank has the event {eventName}.");
    }

    internal static EventInstance MakeInstance(SoundEvent found, Vector3? position = null, Transform? target = null) =>
        new(Engine.Current.Sound, found) { Position = position, Target = target };
}
