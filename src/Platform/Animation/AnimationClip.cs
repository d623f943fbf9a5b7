namespace Platform;

/// <summary>A named animation of a scene object and the objects below it.</summary>
public sealed class AnimationClip : Asset
{
    private const float MinDuration = 0.001f;

    /// <param name="duration">In seconds.</param>
    internal AnimationClip(string name, float duration, bool loops, ClipTrack[] tracks, ClipEvent[] events)
    {
        Name = name;
        Duration = MathF.Max(duration, MinDuration);
        Loops = loops;
        Tracks = tracks;
        Events = events;
    }

    /// <summary>In seconds.</summary>
    public float Duration { get; }

    /// <summary>Whether the clip restarts at its end instead of holding its last frame.</summary>
    public bool Loops { get; }

    internal ClipTrack[] Tracks { get; }

    /// <summary>Sorted by time.</summary>
    internal ClipEvent[] Events { get; }

    /// <summary>Converts a normalized time, which grows by 1 with each run, to the clip's progress from 0 to 1.</summary>
    internal float GetProgress(double normalizedTime) =>
        (float)(Loops ? normalizedTime - Math.Floor(normalizedTime) : Math.Clamp(normalizedTime, 0, 1));
}

/// <summary>A method that a clip calls by name at a certain time, on the components of the object that plays the clip.</summary>
/// <param name="Time">Seconds from the clip's start.</param>
/// <param name="Argument">The argument: null, an integer or a string.</param>
internal sealed record ClipEvent(float Time, string MethodName, object? Argument);
