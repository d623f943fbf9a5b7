namespace Platform;

/// <summary>
/// A knob for all voices and nodes below it. Set on the main thread; the mixing thread reads it without a lock.
/// </summary>
public sealed class SoundNode
{
    private readonly SoundSystem _sound;
    private readonly SoundNode? _parent;

    internal SoundNode(SoundSystem sound, SoundNode? parent) => (_sound, _parent) = (sound, parent);

    /// <summary>1 changes nothing. What is no number is ignored, as for voices: it would silence all that is mixed with it.</summary>
    public float Volume
    {
        get;
        set => field = float.IsFinite(value) ? value : field;
    }
        = 1;

    /// <summary>Whether voices go on unheard.</summary>
    public bool IsMuted { get; set; }

    /// <summary>Whether voices stand still.</summary>
    public bool IsPaused { get; set; }

    /// <summary>With the nodes above it.</summary>
    internal float TotalVolume => IsMuted ? 0 : Volume * (_parent?.TotalVolume ?? 1);

    internal bool IsHeld => IsPaused || _parent?.IsHeld == true;

    public SoundNode AddChild() => new(_sound, this);

    /// <summary>Ends all voices below.</summary>
    /// <param name="fadeSeconds">0 ends them at once, without a click.</param>
    public void Stop(float fadeSeconds = 0) => _sound.Stop(this, fadeSeconds);

    internal bool IsBelow(SoundNode node) => this == node || _parent?.IsBelow(node) == true;
}
