using GameEngine.Utils;

namespace GameEngine.ResNS;

/// <summary>Holds a bundle's main asset, which is loaded synchronously.</summary>
public sealed class ABResObjContent() : BundleContent(RIContentType.RICT_AB_RESOBJ)
{
    private EngineObject? _mainAsset;

    public override void BasicResSet(string resPath, EngineObject? basicRes, BasicResSetFinished brsCallback)
    {
        SetBundle(basicRes);
        if (_bundle != null)
            _mainAsset = AssetBundleExtend.GetMainAsset(_bundle, ResManager.Instance.resVersion.GetMainAssetName(resPath));
        GameLogger.Assert(_mainAsset != null);
        CloseBundleUnlessShared(resPath);
        brsCallback(true);
    }

    public override EngineObject? GetObj() => _mainAsset;

    public override void Destroy()
    {
        DestroyUObj(_mainAsset);
        _mainAsset = null;
        base.Destroy();
    }
}
