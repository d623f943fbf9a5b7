namespace GameEngine.ResNS;

/// <summary>Selects the loader of a resource.</summary>
public enum BaseResLoadType
{
    BRLT_Undefined = -1,

    /// <summary>A plain file.</summary>
    BRLT_ResourceLoad = 0,

    /// <summary>A bundle. Temporary downloads aren't cached.</summary>
    BRLT_ABLoad = 1,

    /// <summary>A bundle. Temporary downloads are cached.</summary>
    BRLT_ABCacheLoad = 2,
}
