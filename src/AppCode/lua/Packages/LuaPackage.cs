namespace GameEngine.ResNS;

/// <summary>A script package that is loaded from an asset bundle.</summary>
internal sealed class LuaPackage(Bundle bundle) : ILuaPackage
{
    private readonly HashSet<string> _files = [.. bundle.AssetNames];

    public Bundle Bundle { get; } = bundle;

    public bool Has(string file) => _files.Contains(file);

    public byte[]? Read(string file)
    {
        var script = Bundle.Load<TextAsset>(file);
        if (script == null)
            return null;

        // Each script is read only once, so free the asset.
        script.DestroyNow();
        return script.Bytes;
    }
}
