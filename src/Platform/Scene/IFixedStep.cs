namespace Platform;

/// <summary>A component that runs at a fixed interval of game time: zero or more times per frame.</summary>
public interface IFixedStep
{
    void FixedStep(in FrameTime time);
}
