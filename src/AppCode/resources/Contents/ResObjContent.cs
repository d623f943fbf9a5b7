namespace GameEngine.ResNS;

/// <summary>Holds a loaded object as it is.</summary>
public sealed class ResObjContent() : BaseContent(RIContentType.RICT_RESOBJ)
{
    public override void BasicResSet(string resPath, EngineObject? basicRes, BasicResSetFinished brsCallback)
    {
        _basicRes = basicRes;
        brsCallback(true);
    }

    public override void Destroy()
    {
        // Objects of the scene have owners of their own.
        if (_basicRes is Asset asset)
            DestroyUObj(asset);
        base.Destroy();
    }
}
