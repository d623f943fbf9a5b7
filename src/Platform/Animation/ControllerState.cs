namespace Platform;

/// <summary>A state of an animator controller.</summary>
/// <param name="Clip">Index of the clip in the controller.</param>
/// <param name="BlendClip">Index of a second clip that is blended in, or -1.</param>
/// <param name="BlendIndex">Index of the float parameter that is the second clip's weight.</param>
/// <param name="TriggerIndex">Index of the integer parameter that triggers this state from any other state, or -1.</param>
/// <param name="TriggerValue">The parameter's value that triggers the state.</param>
/// <param name="Next">Index of the state that follows at the clip's end, or -1.</param>
/// <param name="FadeTime">Seconds that the transition to this state takes.</param>
internal sealed record ControllerState(
    string Name, int Clip, int BlendClip, int BlendIndex, int TriggerIndex, int TriggerValue, int Next, float FadeTime)
{
    public int PathHash { get; } = Animator.HashOf(Name);
}
