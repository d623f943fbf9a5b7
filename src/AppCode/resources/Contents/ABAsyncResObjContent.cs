using System.Collections;
using Plugins.Base;

namespace GameEngine.ResNS;

/// <summary>Holds a bundle's main asset, which is loaded asynchronously.</summary>
public sealed class ABAsyncResObjContent() : BundleContent(RIContentType.RICT_AB_ASYNC_RESOBJ)
{
    private EngineObject? _mainAsset;

    private Coroutine? _curCoroutine;

    public override void BasicResSet(string resPath, EngineObject? basicRes, BasicResSetFinished brsCallback)
    {
        SetBundle(basicRes);
        if (_bundle == null)
        {
            brsCallback(false);
            return;
        }

        _curCoroutine = BaseCoroutineHelper.Instance.StartCoroutine(
            ResManagerConfig.coroutineName, LoadMainAsset(_bundle, resPath, brsCallback));
    }

    /// <summary>Null until the asset is loaded.</summary>
    public override EngineObject? GetObj() => _mainAsset;

    public override void Destroy()
    {
        _curCoroutine?.Stop();
        DestroyUObj(_mainAsset);
        _mainAsset = null;
        base.Destroy();
    }

    private IEnumerator LoadMainAsset(Bundle bundle, string resPath, BasicResSetFinished onFinished)
    {
        var name = ResManager.Instance.resVersion.GetMainAssetName(resPath);
        yield return MainAssetPreloader.Preload(bundle, name);

        _mainAsset = AssetBundleExtend.GetMainAsset(bundle, name);
        onFinished(_mainAsset != null);
        CloseBundleUnlessShared(resPath);
    }
}
