namespace GameEngine.ResNS;

/// <summary>The parameters and the result of <see cref="ResItem.ResSet"/>.</summary>
/// <param name="up">See <see cref="isUpRICTypeLoad"/>.</param>
public sealed class ResSetParam(ResItem? ri, string rp, RIContentType rict, bool up)
{
    /// <summary>Null if the content couldn't be created.</summary>
    public ResItem? resItem = ri;

    public string resPath = rp;

    public RIContentType ricType = rict;

    /// <summary>Whether the item is cached already and only changes its content.</summary>
    public bool isUpRICTypeLoad = up;
}

[LuaVisible]
public delegate void ResSetFinished(ResSetParam rsParam);
