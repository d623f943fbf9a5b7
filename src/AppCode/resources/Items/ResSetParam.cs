namespace GameEngine.ResNS;

/// <summary>One step that gives an item its content.</summary>
/// <param name="up">Whether the item is cached already and gets a richer content.</param>
public sealed class ResSetParam(ResItem? ri, string rp, RIContentType rict, bool up)
{
    /// <summary>None when the step failed.</summary>
    public ResItem? resItem = ri;

    public string resPath = rp;

    public RIContentType ricType = rict;

    public bool isUpRICTypeLoad = up;
}

[LuaVisible]
public delegate void ResSetFinished(ResSetParam rsParam);
