namespace GameEngine.ResNS;

/// <summary>Holds all assets of a bundle.</summary>
public sealed class ABResObjsContent() : BundleContent(RIContentType.RICT_AB_RESOBJLIST)
{
    private List<EngineObject> _objs = [];

    public override void BasicResSet(string resPath, EngineObject? basicRes, BasicResSetFinished brsCallback)
    {
        SetBundle(basicRes);
        if (_ab != null)
            _objs = _ab.LoadAll();
        CloseUnlessShared(resPath);
        brsCallback(true);
    }

    /// <summary>The first asset; none of an empty bundle.</summary>
    public override EngineObject? GetObj() => _objs.FirstOrDefault();

    public override void Destroy()
    {
        foreach (var asset in _objs)
            DestroyUObj(asset);
        _objs = [];
        base.Destroy();
    }
}
