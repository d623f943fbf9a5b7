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

    private IEnumerator LoadMainAsset(Bundle ab, string resPath, BasicResSetFinished brsCallback)
    {
        var name = ResManager.Instance.resVersion.GetMainAssetName(resPath);
        yield return MainAssetPreloader.Preload(ab, name);

        _mainAsset = AssetBundleExtend.GetMainAsset(ab, name);
        brsCallback(_mainAsset != null);
        CloseUnlessShared(resPath);
    }
}
