namespace GameEngine.ResNS.Atlas;

/// <summary>Provides all assets of an atlas bundle by name.</summary>
public sealed class AtlasAssetLoadDict : AssetLoadDict
{
    protected override void OnAssetListLoaded(EngineObject? asset, Bundle? bundle)
    {
        if (asset != null && bundle != null)
        {
            foreach (var name in bundle.AssetNames)
                Add(bundle.Load(name), "{0} SpriteAtlas spriteName: {1} is null!", name);
        }

        KeepOrCloseBundle(bundle);
        ReportResult(asset != null);
    }
}
