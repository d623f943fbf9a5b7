public sealed partial class SceneReset
{
    partial void DestroyFlyTexts() => FlyTextMgr.Instance.Destroy();
}
