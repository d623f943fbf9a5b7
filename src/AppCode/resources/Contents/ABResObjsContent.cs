namespace GameEngine.ResNS;

/// <summary>Holds all assets of a bundle.</summary>
public sealed class ABResObjsContent() : BundleContent(RIContentType.RICT_AB_RESOBJLIST)
{
    private List<EngineObject> _assets = [];

    public override void BasicResSet(string resPath, EngineObject? basicRes, BasicResSetFinished brsCallback)
    {
        SetBundle(basicRes);
        if (_bundle != null)
            _assets = _bundle.LoadAll();
        CloseBundleUnlessShared(resPath);
        brsCallback(true);
    }

    /// <summary>The first asset; null if the bundle is empty.</summary>
    public override EngineObject? GetObj() => _assets.FirstOrDefault();

    public override void Destroy()
    {
        foreach (var asset in _assets)
            DestroyUObj(asset);
        _assets = [];
        base.Destroy();
    }
}
