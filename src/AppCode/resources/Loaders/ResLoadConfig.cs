using GameEngine.Utils;

namespace GameEngine.ResNS;

/// <summary>Makes loaders by their kind.</summary>
public static class ResLoadConfig
{
    private static readonly ResourceResLoad _rrl = new();
    private static readonly ABResLoad _abrl = new();
    private static readonly ABResCacheLoad _abrcl = new();

    /// <summary>A shared loader, for loads without a parameter.</summary>
    public static BasicResLoad GetGlobalResLoad() => _abrcl;

    /// <summary>A shared loader, for loads without a parameter.</summary>
    public static BasicResLoad? GetGlobalResLoad(BaseResLoadType brtype) => brtype switch
    {
        BaseResLoadType.BRLT_ABCacheLoad => _abrcl,
        BaseResLoadType.BRLT_ABLoad => _abrl,
        BaseResLoadType.BRLT_ResourceLoad => _rrl,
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
