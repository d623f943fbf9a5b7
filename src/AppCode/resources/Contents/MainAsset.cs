using System.Collections;

namespace GameEngine.ResNS;

/// <summary>Main assets without a hitch.</summary>
internal static class MainAsset
{
    /// <summary>Decodes beside the game what <see cref="AssetBundleExtend.GetMainAsset"/> then gives at once.</summary>
    public static IEnumerator Prepare(Bundle ab, string name)
    {
        var isReady = false;
        try
        {
            yield return Decode(ab, name);
            isReady = true;
        }
        finally
        {
            // The task was stopped, so nobody gets the bundle who could close it.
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
