namespace GameEngine.CharaSLG;

/// <summary>Clears the pool when a scene change destroys its objects.</summary>
internal sealed class BossModelPoolContainer : Component
{
    protected override void OnDestroyed() => SLGBossModelPool.ClearWithScene();
}
