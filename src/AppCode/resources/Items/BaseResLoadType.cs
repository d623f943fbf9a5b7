namespace GameEngine.ResNS;

/// <summary>Selects the loader of a resource.</summary>
public enum BaseResLoadType
{
    BRLT_Undefined = -1,

    /// <summary>A plain file.</summary>
    BRLT_ResourceLoad = 0,

    /// <summary>A bundle. Downloads that aren't saved in the resource folder are repeated for each load.</summary>
    BRLT_ABLoad = 1,

    /// <summary>A bundle. Downloads that aren't saved in the resource folder are cached.</summary>
    BRLT_ABCacheLoad = 2,
}
