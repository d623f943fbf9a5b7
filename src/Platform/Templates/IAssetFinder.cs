namespace Platform;

/// <summary>While an asset is loaded, finds the other assets that it refers to.</summary>
internal interface IAssetFinder
{
    /// <summary>Finds an asset by type and by name in this bundle, or by "bundle:name" in another open one.</summary>
    EngineObject? Find(string name, Type type);

    /// <summary>Reports an error that leaves the asset usable.</summary>
    void Report(ContentException error);
}
