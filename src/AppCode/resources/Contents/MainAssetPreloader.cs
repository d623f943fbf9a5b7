using System.Collections;

namespace GameEngine.ResNS;

/// <summary>Loads main assets without stalling a frame.</summary>
internal static class MainAssetPreloader
{
    /// <summary>Decodes the main asset in the background so that <see cref="AssetBundleExtend.GetMainAsset"/> doesn't block.</summary>
    public static IEnumerator Preload(Bundle bundle, string assetName)
    {
        var isReady = false;
        try
        {
            yield return DecodeMainAsset(bundle, assetName);
            isReady = true;
        }
        finally
        {
            // The coroutine was stopped, so no caller will receive and close the bundle.
            if (!isReady)
                bundle.Close(destroyAssets: true);
        }
    }

    private static IEnumerator DecodeMainAsset(Bundle bundle, string assetName)
    {
        var named = bundle.LoadAsync(assetName);
        if (!named.IsDone)
            yield return named;
        if (named.Asset != null || bundle.IsDestroyed || bundle.AssetNames.Count == 0)
            yield break;

        var last = bundle.LoadAsync(bundle.AssetNames[^1]);
        if (!last.IsDone)
            yield return last;
    }
}
