using GameEngine.Utils;

namespace GameEngine.ResNS;

/// <summary>Base class of contents that come from a bundle.</summary>
public abstract class BundleContent(RIContentType contentType) : BaseContent(contentType)
{
    /// <summary>Null once the bundle is closed.</summary>
    protected Bundle? _bundle;

    public override void Destroy()
    {
        if (_bundle != null)
            _bundle.Close(destroyAssets: true);
        _bundle = null;
        base.Destroy();
    }

    protected void SetBundle(EngineObject? basicRes)
    {
        _basicRes = basicRes;
        _bundle = basicRes as Bundle;
        GameLogger.Assert(_bundle != null);
    }

    /// <summary>Closes the bundle after its assets have been loaded, unless other bundles depend on it.</summary>
    protected void CloseBundleUnlessShared(string resPath)
    {
        if (_bundle == null || ResManager.Instance.resDepender.IsDependedRes(resPath))
            return;

        _bundle.Close(destroyAssets: false);
        _bundle = null;
    }
}
