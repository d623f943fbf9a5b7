using System.Collections;

namespace GameEngine.ResNS;

/// <summary>Loads main assets without stalling a frame.</summary>
internal static class MainAssetPreloader
{
    /// <summary>Decodes the main asset in the background so that <see cref="AssetBundleExtend.GetMainAsset"/> doesn't block.</summary>
    public static IEnumerator Preload(Bundle ab, string name)
    {
        var isReady = false;
        try
        {
            yield return Decode(ab, name);
            isReady = true;
        }
        finally
        {
            // The coroutine was stopped, so no caller will receive and close the bundle.
            if (!isReady)
                ab.Close(destroyAssets: true);
        }
    }

    private static IEnumerator Decode(Bundle ab, string name)
    {
        var named = ab.LoadAsync(name);
        if (!named.IsDone)
            yield return named;
        if (named.Asset != null || ab.IsDestroyed || ab.AssetNames.Count == 0)
            yield break;

        var last = ab.LoadAsync(ab.AssetNames[^1]);
        if (!last.IsDone)
            yield return last;
    }
}
