namespace Platform;

/// <summary>A component that is called once a frame.</summary>
public interface IStep
{
    void Step(in FrameTime time);
}
