namespace Platform;

/// <summary>A purely visual component, such as smoke. Runs once per frame, after all late steps.</summary>
internal interface IEffectStep
{
    void EffectStep(in FrameTime time);
}
