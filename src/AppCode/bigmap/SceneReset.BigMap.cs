using GameEngine.SceneNS;

public sealed partial class SceneReset
{
    partial void DestroyCityFog() => FOBManager.instance.Destroy();
}
