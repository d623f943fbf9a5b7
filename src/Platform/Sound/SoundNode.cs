namespace Platform;

/// <summary>
/// Controls the volume of all voices and nodes below it. Change it on the main thread only; the mixing thread reads it without a lock.
/// </summary>
public sealed class SoundNode
{
    private readonly SoundSystem _soundSystem;
    private readonly SoundNode? _parent;

    internal SoundNode(SoundSystem soundSystem, SoundNode? parent) => (_soundSystem, _parent) = (soundSystem, parent);

    /// <summary>Linear gain. Infinity and NaN are ignored, since they would silence everything that is mixed with them.</summary>
    public float Volume
    {
        get;
        set => field = float.IsFinite(value) ? value : field;
    }
        = 1;

    /// <summary>Whether voices are silent but continue to play.</summary>
    public bool IsMuted { get; set; }

    public bool IsPaused { get; set; }

    /// <summary>Includes the volume of all nodes above.</summary>
    internal float TotalVolume => IsMuted ? 0 : Volume * (_parent?.TotalVolume ?? 1);

    internal bool IsPausedInHierarchy => IsPaused || _parent?.IsPausedInHierarchy == true;

    public SoundNode AddChild() => new(_soundSystem, this);

    /// <summary>Stops all voices below this node.</summary>
    /// <param name="fadeSeconds">0 stops them immediately, without a click.</param>
    public void Stop(float fadeSeconds = 0) => _soundSystem.Stop(this, fadeSeconds);

    internal bool IsSameOrBelow(SoundNode node) => this == node || _parent?.IsSameOrBelow(node) == true;
}
