namespace GameEngine.CharaSLG;

/// <summary>Clears the pool when a scene change destroys its objects.</summary>
internal sealed class UnitModelPoolContainer : Component
{
    protected override void OnDestroyed() => SLGUnitModelPool.ClearWithScene();
}
