namespace Platform;

/// <summary>A snapshot of an animator's state.</summary>
/// <param name="PathHash">Identifies the state in <see cref="Animator.Play(int, float)"/>.</param>
/// <param name="NormalizedTime">Grows by 1 with each run through the clip, even after the end of a clip that doesn't loop.</param>
public readonly record struct AnimatorState(int PathHash, bool Loops, float NormalizedTime)
{
    public bool IsNamed(string name) => PathHash == Animator.HashOf(name);
}
