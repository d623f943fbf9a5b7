namespace Platform;

/// <summary>A component that runs once per frame.</summary>
public interface IStep
{
    void Step(in FrameTime time);
}
