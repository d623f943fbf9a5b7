namespace Platform;

/// <summary>A component that is called at even steps of game time, none to several a frame.</summary>
public interface IFixedStep
{
    void FixedStep(in FrameTime time);
}
