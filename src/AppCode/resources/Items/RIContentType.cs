namespace GameEngine.ResNS;

/// <summary>The part of its file that a <see cref="ResItem"/> holds. A cached item can be upgraded to a type with a higher value.</summary>
public enum RIContentType
{
    /// <summary>Requests for such an item fail.</summary>
    RICT_AB_SETERROR = -1,
    RICT_UNDEFINE = 0,

    /// <summary>The loaded object itself.</summary>
    RICT_RESOBJ = 1,

    /// <summary>The open bundle.</summary>
    RICT_AB = 2,

    /// <summary>The bundle's main asset, loaded synchronously.</summary>
    RICT_AB_RESOBJ = 3,

    /// <summary>The bundle's main asset, loaded asynchronously.</summary>
    RICT_AB_ASYNC_RESOBJ = 4,

    /// <summary>All assets of the bundle. Requests with this type fail.</summary>
    RICT_AB_RESOBJLIST = 5,
}
