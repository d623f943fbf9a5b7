namespace Platform;

/// <summary>One thing that a figure can do.</summary>
/// <param name="Clip">The place of its clip in the controller's list.</param>
/// <param name="OtherClip">One that is mixed in by a number from 0 to 1; -1 for none.</param>
/// <param name="MixedBy">The place of that number.</param>
/// <param name="CalledBy">The place of the whole number that begins the state, whatever the figure does; -1 for none.</param>
/// <param name="CalledAt">What that number must be.</param>
/// <param name="Next">What follows at the clip's end; -1 for nothing.</param>
/// <param name="FadeTime">Seconds until nothing is left of what the figure did before.</param>
internal sealed record ControllerState(
    string Name, int Clip, int OtherClip, int MixedBy, int CalledBy, int CalledAt, int Next, float FadeTime)
{
    public int PathHash { get; } = Animator.HashOf(Name);
}
