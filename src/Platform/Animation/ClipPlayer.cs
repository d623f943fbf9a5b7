namespace Platform;

/// <summary>Plays one clip on its object and on those below it.</summary>
public sealed class ClipPlayer : Component
{
    [Saved]
    public AnimationClip? Clip { get; set; }

    /// <summary>Whether it plays from the start on.</summary>
    [Saved]
    public bool PlaysAtStart { get; set; } = true;

    /// <summary>Whether it goes on while no camera sees what it moves.</summary>
    [Saved]
    public bool RunsUnseen { get; set; } = true;

    public bool IsPlaying { get; private set; }

    /// <summary>Plays the clip from its beginning.</summary>
    public void Play() => IsPlaying = Clip != null;

    /// <summary>Ends the clip; what it has moved stays where it is.</summary>
    public void Stop() => IsPlaying = false;
}
