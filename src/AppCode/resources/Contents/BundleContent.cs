using GameEngine.Utils;

namespace GameEngine.ResNS;

/// <summary>Base of the contents that come out of a bundle.</summary>
public abstract class BundleContent(RIContentType contentType) : BaseContent(contentType)
{
    /// <summary>None once closed.</summary>
    protected Bundle? _ab;

    public override void Destroy()
    {
        if (_ab != null)
            _ab.Close(destroyAssets: true);
        _ab = null;
        base.Destroy();
    }

    protected void SetBundle(EngineObject? basicRes)
    {
        _basicRes = basicRes;
        _ab = basicRes as Bundle;
        GameLogger.Assert(_ab != null);
    }

    /// <summary>Closes a bundle whose assets are taken, unless others still load from it.</summary>
    protected void CloseUnlessShared(string resPath)
    {
        if (_ab == null || ResManager.Instance.resDepender.IsDependedRes(resPath))
            return;

        _ab.Close(destroyAssets: false);
        _ab = null;
    }
}
