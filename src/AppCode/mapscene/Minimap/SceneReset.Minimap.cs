using GameEngine.SceneNS;

public sealed partial class SceneReset
{
    partial void DestroyMinimap() => GridMinimapHelper.instance.Destroy();
}
