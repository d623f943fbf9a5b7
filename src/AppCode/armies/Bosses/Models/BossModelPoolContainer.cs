namespace GameEngine.CharaSLG;

/// <summary>Empties the pool when the scene takes its copies away.</summary>
internal sealed class BossModelPoolContainer : Component
{
    protected override void OnDestroyed() => SLGBossModelPool.ClearWithScene();
}
