using GameEngine.Utils;

namespace GameEngine.ResNS;

/// <summary>Creates the loader for a <see cref="BaseResLoadType"/>.</summary>
public static class ResLoadConfig
{
    private static readonly ResourceResLoad s_resourceLoader = new();
    private static readonly ABResLoad s_bundleLoader = new();
    private static readonly ABResCacheLoad s_cachedBundleLoader = new();

    /// <summary>
    /// Returns a shared loader. Don't call its BeginLoad with a param: the loader stores it, so parallel loads would overwrite it.
    /// </summary>
    public static BasicResLoad GetGlobalResLoad() => s_cachedBundleLoader;

    /// <inheritdoc cref="GetGlobalResLoad()"/>
    public static BasicResLoad? GetGlobalResLoad(BaseResLoadType brtype) => brtype switch
    {
        BaseResLoadType.BRLT_ABCacheLoad => s_cachedBundleLoader,
        BaseResLoadType.BRLT_ABLoad => s_bundleLoader,
        BaseResLoadType.BRLT_ResourceLoad => s_resourceLoader,
        _ => LogWrongType(),
    };

    public static BasicResLoad GetResLoad() => new ABResCacheLoad();

    public static BasicResLoad? GetResLoad(BaseResLoadType brtype) => brtype switch
    {
        BaseResLoadType.BRLT_ABCacheLoad => new ABResCacheLoad(),
        BaseResLoadType.BRLT_ABLoad => new ABResLoad(),
        BaseResLoadType.BRLT_ResourceLoad => new ResourceResLoad(),
        _ => LogWrongType(),
    };

    private static BasicResLoad? LogWrongType()
    {
        GameLogger.Error("not correct ResLoadType");
        return null;
    }
}
