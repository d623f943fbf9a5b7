namespace Platform;

/// <summary>A component that moves others once a frame, after all steps and tasks and before the late steps.</summary>
public interface IAnimationStep
{
    void AnimationStep(in FrameTime time);
}
