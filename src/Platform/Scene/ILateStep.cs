namespace Platform;

/// <summary>A component that runs once per frame, after all steps, coroutines and animations.</summary>
public interface ILateStep
{
    void LateStep(in FrameTime time);
}
