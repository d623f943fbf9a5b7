namespace Platform;

/// <summary>
/// A component that animates other objects. Runs once per frame, after all steps and coroutines and before the late steps.
/// </summary>
public interface IAnimationStep
{
    void AnimationStep(in FrameTime time);
}
