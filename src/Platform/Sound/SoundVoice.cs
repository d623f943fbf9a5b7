namespace Platform;

/// <summary>
/// Plays a clip once, or in a loop until it is stopped. Change it on the main thread only; the mixing thread reads it without a lock.
/// </summary>
public sealed class SoundVoice(AudioClip clip)
{
    private volatile SoundFade _fade = new(1, 0, EndsVoice: false);
    private volatile bool _hasEnded;

    public AudioClip Clip { get; } = clip;

    /// <summary>Null for the master node.</summary>
    public SoundNode? Node { get; init; }

    public bool Loops { get; init; }

    public float FadeInSeconds { get; init; }

    /// <summary>Linear gain.</summary>
    public float Volume
    {
        get;
        set => field = float.IsFinite(value) ? value : field;
    }
        = 1;

    /// <summary>2 plays twice as fast and an octave higher.</summary>
    public float Pitch
    {
        get;
        set => field = float.IsFinite(value) ? value : field;
    }
        = 1;

    /// <summary>The sound's position in the world. Null plays it at the same volume everywhere.</summary>
    public Vector3? Position { get; set; }

    /// <summary>
    /// The object that the sound follows. When it is destroyed, a looping voice ends, and other voices continue at its last position.
    /// </summary>
    public Transform? FollowedTransform { get; set; }

    public float FullVolumeDistance { get; set; } = 10;

    /// <summary>0 plays the sound at the same volume everywhere.</summary>
    public float SilenceDistance { get; set; } = 100;

    /// <summary>Whether the voice was started and hasn't ended. Includes voices that are paused or fading out.</summary>
    public bool IsPlaying => OutputNode != null && !_hasEnded && _fade is not { EndsVoice: true, Seconds: 0 };

    /// <summary>The volume at which the latest fade ends; 1 before the first fade.</summary>
    public float FadeTargetVolume => _fade.Volume;

    /// <summary>The node through which the voice plays. Null until it is started.</summary>
    internal SoundNode? OutputNode { get; set; }

    internal SoundFade CurrentFade => _fade;

    /// <summary>Gain of the left channel, depending on the position.</summary>
    internal float LeftGain { get; private set; } = 1;

    internal float RightGain { get; private set; } = 1;

    /// <summary>Fades to a volume, which is multiplied by <see cref="Volume"/>.</summary>
    public void FadeTo(float volume, float seconds)
    {
        if (!_fade.EndsVoice && float.IsFinite(volume))
            _fade = new SoundFade(volume, seconds, EndsVoice: false);
    }

    /// <summary>Stops the voice. A second call can make it end earlier, but not later.</summary>
    /// <param name="fadeSeconds">0 stops it immediately, without a click.</param>
    public void Stop(float fadeSeconds = 0)
    {
        if (!_fade.EndsVoice || fadeSeconds < _fade.Seconds)
            _fade = new SoundFade(0, fadeSeconds, EndsVoice: true);
    }

    internal void MarkEnded() => _hasEnded = true;

    /// <summary>Computes the gain of each channel for the nearest listener.</summary>
    internal void UpdateGains(IReadOnlyList<SoundListener> listeners)
    {
        if (FollowedTransform != null)
            Position = FollowedTransform.Position;
        else if (Loops && FollowedTransform is { IsDestroyed: true } && !_fade.EndsVoice)
            Stop();
        if (Position is not { } position || SilenceDistance <= 0)
            return;

        var nearest = listeners[0];
        for (var i = 1; i < listeners.Count; i++)
        {
            if (Vector3.DistanceSquared(listeners[i].Position, position) < Vector3.DistanceSquared(nearest.Position, position))
                nearest = listeners[i];
        }

        var offset = position - nearest.Position;
        var distance = offset.Length();
        var gain = Math.Clamp((SilenceDistance - distance) / Math.Max(SilenceDistance - FullVolumeDistance, 1e-3f), 0, 1);

        // Near sounds are centered, and even distant ones are heard in both channels.
        var pan = Vector3.Dot(offset.ToDirection(), nearest.Right) * 0.8f * Math.Min(distance / Math.Max(FullVolumeDistance, 1e-3f), 1);
        if (float.IsFinite(gain + pan))
            (LeftGain, RightGain) = (gain * gain * MathF.Sqrt(1 - pan), gain * gain * MathF.Sqrt(1 + pan));
    }
}

/// <summary>A fade to a new volume. Immutable, so the mixing thread never sees a half-updated one.</summary>
/// <param name="EndsVoice">Whether the voice ends after the fade.</param>
internal sealed record SoundFade(float Volume, float Seconds, bool EndsVoice);
