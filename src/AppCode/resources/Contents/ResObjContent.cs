namespace GameEngine.ResNS;

/// <summary>Holds the loaded object itself.</summary>
public sealed class ResObjContent() : BaseContent(RIContentType.RICT_RESOBJ)
{
    public override void BasicResSet(string resPath, EngineObject? basicRes, BasicResSetFinished brsCallback)
    {
        _basicRes = basicRes;
        brsCallback(true);
    }

    public override void Destroy()
    {
        // Scene objects have other owners, which destroy them.
        if (_basicRes is Asset asset)
            DestroyUObj(asset);
        base.Destroy();
    }
}
