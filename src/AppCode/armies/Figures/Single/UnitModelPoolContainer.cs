namespace GameEngine.CharaSLG;

/// <summary>Empties the pool when the scene takes its copies away.</summary>
internal sealed class UnitModelPoolContainer : Component
{
    protected override void OnDestroyed() => SLGUnitModelPool.ClearWithScene();
}
