using System.Collections;
using GameEngine.Utils;
using Plugins.Base;

namespace GameEngine.ResNS;

// Direct loads start immediately and share nothing: the caller owns the result. Coroutines can wait for the returned task, which ends after
// the callback.
public sealed partial class ResManager
{
    /// <summary>Loads a bundle's main asset.</summary>
    /// <param name="autoUnload">Whether to close the bundle once its asset is loaded.</param>
    public FrameTask SimLoadRes(string resPath, SimLoadFinished? simOnLoaded, bool autoUnload = true) =>
        SimLoadRes(resPath, (asset, _) => simOnLoaded?.Invoke(asset), null, autoUnload);

    /// <summary>Loads a bundle's main asset.</summary>
    /// <param name="param">Passed to the callback.</param>
    /// <param name="autoUnload">Whether to close the bundle once its asset is loaded.</param>
    public FrameTask SimLoadRes(
        string resPath, SimLoadWithParamFinished? simWithParamOnLoaded, object? param, bool autoUnload = true) =>
        LoadMainAsset("SimLoadRes {0} failed, ab == null", resPath, (asset, ab) =>
        {
            if (autoUnload && ab != null)
                ab.Close(destroyAssets: false);
            simWithParamOnLoaded?.Invoke(asset, param);
        });

    /// <summary>Loads a bundle.</summary>
    public FrameTask SimLoadAB(string resPath, SimLoadFinished simOnLoaded) =>
        ResLoadConfig.GetResLoad().BeginLoad(ResPathConvert(resPath), simOnLoaded);

    /// <summary>Loads a bundle and its main asset.</summary>
    public FrameTask SimLoadAB(string resPath, SimABLoadFinished? simOnLoaded) =>
        LoadMainAsset("SimLoadAB {0} failed, ab == null", resPath, (asset, ab) => simOnLoaded?.Invoke(asset, ab));

    private FrameTask LoadMainAsset(string failure, string resPath, SimABLoadFinished onLoaded) =>
        BaseCoroutineHelper.Instance.StartCoroutine(
            ResManagerConfig.coroutineName, LoadMainAssetSteps(failure, ResPathConvert(resPath), onLoaded));

    private IEnumerator LoadMainAssetSteps(string failure, string resPath, SimABLoadFinished onLoaded)
    {
        Bundle? ab = null;
        SimLoadFinished take = loaded => ab = loaded as Bundle;
        yield return ResLoadConfig.GetResLoad().DoLoadInner(resPath, take, autoUnload: false);
        if (ab == null)
        {
            GameLogger.Error(failure, resPath);
            onLoaded(null, null);
            yield break;
        }

        var name = resVersion.GetMainAssetName(resPath);
        yield return MainAsset.Prepare(ab, name);
        onLoaded(AssetBundleExtend.GetMainAsset(ab, name), ab);
    }
}
