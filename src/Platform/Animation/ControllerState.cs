namespace Platform;

/// <summary>A state of an animator controller.</summary>
/// <param name="ClipIndex">Index of the clip in the controller.</param>
/// <param name="BlendClipIndex">Index of a second clip that is blended in, or -1.</param>
/// <param name="BlendParameterIndex">Index of the float parameter that is the second clip's weight.</param>
/// <param name="TriggerParameterIndex">Index of the integer parameter that triggers this state from any other state, or -1.</param>
/// <param name="TriggerValue">The parameter's value that triggers the state.</param>
/// <param name="NextStateIndex">Index of the state that follows at the clip's end, or -1.</param>
/// <param name="FadeTime">Seconds that the transition to this state takes.</param>
internal sealed record ControllerState(
    string Name, int ClipIndex, int BlendClipIndex, int BlendParameterIndex, int TriggerParameterIndex, int TriggerValue, int NextStateIndex, float FadeTime)
{
    public int NameHash { get; } = Animator.HashStateName(Name);
}
