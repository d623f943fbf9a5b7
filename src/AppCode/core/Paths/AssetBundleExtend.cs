/// <summary>Finds the main asset of a bundle.</summary>
public static class AssetBundleExtend
{
    /// <summary>Returns the asset with this name, otherwise the last asset in the bundle's list.</summary>
    public static EngineObject? GetMainAsset(Bundle ab, string? mainAssetName)
    {
        var asset = string.IsNullOrEmpty(mainAssetName) ? null : ab.Load(mainAssetName);
        return asset != null ? asset : GetMainAssetByAssetNameList(ab);
    }

    public static EngineObject? GetMainAssetByAssetNameList(Bundle ab) =>
        ab.AssetNames.Count == 0 ? null : ab.Load(ab.AssetNames[^1]);
}
