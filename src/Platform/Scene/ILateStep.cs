namespace Platform;

/// <summary>A component that is called once a frame, after all per-frame steps and frame tasks.</summary>
public interface ILateStep
{
    void LateStep(in FrameTime time);
}
