namespace Platform;

/// <summary>What an animator was doing when it was asked.</summary>
/// <param name="PathHash">Names the state in <see cref="Animator.Play(int, float)"/>.</param>
/// <param name="NormalizedTime">Grows by 1 with each run through the clip, also past the end of one that doesn't loop.</param>
public readonly record struct AnimatorState(int PathHash, bool Loops, float NormalizedTime)
{
    public bool IsNamed(string name) => PathHash == Animator.HashOf(name);
}
