public sealed partial class Launcher
{
    partial void ReleaseTextureCameras() => UITextureCameraMgr.instance.Destroy();
}
