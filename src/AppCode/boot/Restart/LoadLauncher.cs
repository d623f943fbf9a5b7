using GameEngine.Dev;

/// <summary>Keeps the screen awake from the start.</summary>
public sealed class LoadLauncher : Component
{
    protected override void OnCreated() => DevBaseConfig.SetScreenNeverSleep();
}
