using GameEngine.Utils;

namespace GameEngine.ResNS;

/// <summary>Base of the contents that come out of a bundle.</summary>
public abstract class BundleContent(RIContentType contentType) : BaseContent(contentType)
{
    /// <summary>None once closed.</summary>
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

    /// <summary>Closes a bundle whose assets are taken, unless others still load from it.</summary>
    protected void CloseUnlessShared(string resPath)
    {
        if (_bundle == null || ResManager.Instance.resDepender.IsDependedRes(resPath))
            return;

        _bundle.Close(destroyAssets: false);
        _bundle = null;
    }
}
