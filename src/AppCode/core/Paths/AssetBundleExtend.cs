/// <summary>Picks the one asset that a bundle stands for.</summary>
public static class AssetBundleExtend
{
    /// <summary>The asset of that name, else the last one that the bundle lists.</summary>
    public static EngineObject? GetMainAsset(Bundle ab, string? mainAssetName)
    {
        var asset = string.IsNullOrEmpty(mainAssetName) ? null : ab.Load(mainAssetName);
        return asset != null ? asset : GetMainAssetByAssetNameList(ab);
    }

    public static EngineObject? GetMainAssetByAssetNameList(Bundle ab) =>
        ab.AssetNames.Count == 0 ? null : ab.Load(ab.AssetNames[^1]);
}
