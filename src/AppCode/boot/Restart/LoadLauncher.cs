using GameEngine.Dev;

/// <summary>Keeps the screen on.</summary>
public sealed class LoadLauncher : Component
{
    protected override void OnCreated() => DevBaseConfig.SetScreenNeverSleep();
}
