namespace Platform;

/// <summary>A named movement of a scene object and of those below it.</summary>
public sealed class AnimationClip : Asset
{
    private const float Shortest = 0.001f;

    /// <param name="length">Seconds.</param>
    internal AnimationClip(string name, float length, bool loops, ClipTrack[] tracks, ClipEvent[] events)
    {
        Name = name;
        Length = MathF.Max(length, Shortest);
        Loops = loops;
        Tracks = tracks;
        Events = events;
    }

    /// <summary>Seconds.</summary>
    public float Length { get; }

    /// <summary>Whether it begins anew at its end, instead of holding its last frame.</summary>
    public bool Loops { get; }

    internal ClipTrack[] Tracks { get; }

    /// <summary>In the order of their times.</summary>
    internal ClipEvent[] Events { get; }

    /// <summary>The place in the clip, from 0 to 1, after some runs through it.</summary>
    internal float TimeAt(float runs) => Loops ? runs - MathF.Floor(runs) : Math.Clamp(runs, 0, 1);
}
