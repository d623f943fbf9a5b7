namespace GameEngine.SoundNS;

/// <summary>Loads banks and plays events for the sound manager. Main thread only.</summary>
internal interface ISoundRuntime : IDisposable
{
    /// <summary>The audio listeners. There is always at least one.</summary>
    IReadOnlyList<SoundListener> Listeners { get; }

    SoundListener AddListener();

    /// <summary>Removes the last listener, but never the first one.</summary>
    void RemoveListener();

    /// <summary>Starts to load a bank. Events that are started in the meantime wait for it.</summary>
    void LoadBank(string name);

    /// <summary>Returns a sound event, or null if no bank contains it and no bank is being loaded.</summary>
    SoundEvent? FindEvent(string? path);

    /// <summary>Returns a mixer bus, such as "bus:/Music". "bus:/" is the master bus.</summary>
    SoundBus? GetBus(string? path);

    /// <summary>Returns a VCA, such as "vca:/Effects", which controls the volume of several buses.</summary>
    SoundVca? GetVca(string? path);

    /// <summary>Stops all events of a bus immediately, without fading out.</summary>
    void StopBus(string? path);
}
