namespace Platform;

/// <summary>A component that moves others once a frame, after all steps and tasks and before the late steps.</summary>
internal interface IAnimationStep
{
    void AnimationStep(in FrameTime time);
}
