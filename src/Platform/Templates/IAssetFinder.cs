namespace Platform;

/// <summary>Gives an asset that is being made the others that it refers to.</summary>
internal interface IAssetFinder
{
    /// <summary>Finds an asset of a kind by its name in this bundle, or by "bundle:name" in another open one.</summary>
    EngineObject? Find(string name, Type type);

    /// <summary>Tells of a mistake that leaves the asset usable.</summary>
    void Report(ContentException mistake);
}
