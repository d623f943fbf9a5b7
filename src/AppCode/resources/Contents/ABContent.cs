namespace GameEngine.ResNS;

/// <summary>Holds an open bundle.</summary>
public sealed class ABContent() : BundleContent(RIContentType.RICT_AB)
{
    public override void BasicResSet(string resPath, EngineObject? basicRes, BasicResSetFinished brsCallback)
    {
        SetBundle(basicRes);
        brsCallback(true);
    }
}
