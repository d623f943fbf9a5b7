using GameEngine.PostProcessing;

// Ends the effects over whole pictures.
public sealed partial class Launcher
{
    partial void ReleasePostProcessing() => PostProcessingUtils.Release();
}
