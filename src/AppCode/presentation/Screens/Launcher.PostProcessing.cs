using GameEngine.PostProcessing;

/// <summary>Ends the effects over whole pictures.</summary>
public sealed partial class Launcher
{
    partial void ReleasePostProcessing() => PostProcessingUtils.Release();
}
