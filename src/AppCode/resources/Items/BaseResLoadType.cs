namespace GameEngine.ResNS;

/// <summary>The kinds of loaders.</summary>
public enum BaseResLoadType
{
    BRLT_Undefined = -1,

    /// <summary>A plain file.</summary>
    BRLT_ResourceLoad = 0,

    /// <summary>A bundle that is downloaded each time.</summary>
    BRLT_ABLoad = 1,

    /// <summary>A bundle whose download is kept.</summary>
    BRLT_ABCacheLoad = 2,
}
