using GameEngine.SceneNS;

public sealed partial class SceneReset
{
    partial void DestroyFog() => FOWManager.instance.Destroy();
}
