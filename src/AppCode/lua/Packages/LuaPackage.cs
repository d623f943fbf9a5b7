namespace GameEngine.ResNS;

/// <summary>An open bundle of scripts, as the scripts' loader reads it.</summary>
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

        // A script is read once.
        script.DestroyNow();
        return script.Bytes;
    }
}
