namespace Platform;

/// <summary>A component that is only seen, such as smoke; it is called once a frame, after all late steps.</summary>
internal interface IEffectStep
{
    void EffectStep(in FrameTime time);
}
