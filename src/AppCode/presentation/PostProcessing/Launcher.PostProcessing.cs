using GameEngine.PostProcessing;

public sealed partial class Launcher
{
    partial void ReleasePostProcessing() => PostProcessingUtils.Release();
}
