namespace GameEngine.SoundNS;

/// <summary>What plays banks and events for the sound manager. Main thread only.</summary>
internal interface ISoundRuntime : IDisposable
{
    /// <summary>The ears. There is always one.</summary>
    IReadOnlyList<SoundListener> Listeners { get; }

    SoundListener AddListener();

    /// <summary>Removes the last one; the first stays.</summary>
    void RemoveListener();

    /// <summary>Begins to load a bank. Events that are started meanwhile wait for it.</summary>
    void LoadBank(string name);

    /// <summary>None when no bank has it and none is on its way.</summary>
    SoundEvent? FindEvent(string? path);

    /// <summary>A knob that events go through, such as "bus:/Music"; "bus:/" is the master.</summary>
    SoundBus? FindBus(string? path);

    /// <summary>A knob for several buses, such as "vca:/Effects".</summary>
    SoundVca? FindVca(string? path);

    /// <summary>Ends all events of a bus at once.</summary>
    void StopBus(string? path);
}
