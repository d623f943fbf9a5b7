namespace Platform;

/// <summary>
/// One clip that plays once, or in a loop until it is stopped. Set on the main thread; the mixing thread reads it without a lock.
/// </summary>
public sealed class SoundVoice(AudioClip clip)
{
    private volatile SoundFade _fade = new(1, 0, Ends: false);
    private volatile bool _hasEnded;

    public AudioClip Clip { get; } = clip;

    /// <summary>None is the master node.</summary>
    public SoundNode? Node { get; init; }

    public bool Loops { get; init; }

    /// <summary>Seconds in which it comes up from silence.</summary>
    public float FadeIn { get; init; }

    /// <summary>1 changes nothing.</summary>
    public float Volume
    {
        get;
        set => field = float.IsFinite(value) ? value : field;
    }
        = 1;

    /// <summary>2 plays it twice as fast, an octave higher.</summary>
    public float Pitch
    {
        get;
        set => field = float.IsFinite(value) ? value : field;
    }
        = 1;

    /// <summary>Where it sounds in the world; none is everywhere.</summary>
    public Vector3? Position { get; set; }

    /// <summary>What its place follows. When that has gone, a loop ends; other voices stay where it was last.</summary>
    public Transform? Target { get; set; }

    /// <summary>Up to here it is heard in full.</summary>
    public float NearDistance { get; set; } = 10;

    /// <summary>From here on it is not heard; 0 is heard everywhere.</summary>
    public float FarDistance { get; set; } = 100;

    /// <summary>Whether it was played and has not ended; a paused one plays, and one that fades.</summary>
    public bool IsPlaying => Output != null && !_hasEnded && _fade is not { Ends: true, Seconds: 0 };

    /// <summary>Where <see cref="FadeTo"/> leads.</summary>
    public float FadeVolume => _fade.Volume;

    /// <summary>What it plays through, once it does.</summary>
    internal SoundNode? Output { get; set; }

    internal SoundFade CurrentFade => _fade;

    /// <summary>The parts that reach both ears.</summary>
    internal float Left { get; private set; } = 1;

    internal float Right { get; private set; } = 1;

    /// <summary>Changes the volume slowly, on top of <see cref="Volume"/>.</summary>
    public void FadeTo(float volume, float seconds)
    {
        if (!_fade.Ends && float.IsFinite(volume))
            _fade = new SoundFade(volume, seconds, Ends: false);
    }

    /// <summary>A later stop may hasten the end, but not delay it.</summary>
    /// <param name="fadeSeconds">0 ends it at once, without a click.</param>
    public void Stop(float fadeSeconds = 0)
    {
        if (!_fade.Ends || fadeSeconds < _fade.Seconds)
            _fade = new SoundFade(0, fadeSeconds, Ends: true);
    }

    internal void MarkEnded() => _hasEnded = true;

    /// <summary>Finds out how the nearest listener hears it.</summary>
    internal void Place(IReadOnlyList<SoundListener> listeners)
    {
        if (Target != null)
            Position = Target.Position;
        else if (Loops && Target is { IsDestroyed: true } && !_fade.Ends)
            Stop();
        if (Position is not { } position || FarDistance <= 0)
            return;

        var nearest = listeners[0];
        for (var i = 1; i < listeners.Count; i++)
        {
            if (Vector3.DistanceSquared(listeners[i].Position, position) < Vector3.DistanceSquared(nearest.Position, position))
                nearest = listeners[i];
        }

        var way = position - nearest.Position;
        var distance = way.Length();
        var part = Math.Clamp((FarDistance - distance) / Math.Max(FarDistance - NearDistance, 1e-3f), 0, 1);

        // Near sounds are all around, and even a far one reaches both ears.
        var side = Vector3.Dot(way.ToDirection(), nearest.Right) * 0.8f * Math.Min(distance / Math.Max(NearDistance, 1e-3f), 1);
        if (float.IsFinite(part + side))
            (Left, Right) = (part * part * MathF.Sqrt(1 - side), part * part * MathF.Sqrt(1 + side));
    }
}
