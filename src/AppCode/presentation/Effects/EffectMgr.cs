namespace GameEngine.EffectNS;

/// <summary>All effects of the game.</summary>
[LuaVisible]
public sealed class EffectMgr
{
    public static EffectMgr instance { get; } = new();

    public Effect? AddEffect(
        EFF_MGR_TYPE mgrType, EffectResType resType, string effectIdStr, float lifeTime = 0, bool initExec = false, int layer = 0,
        int detailLevel = 3) => null;

    public Effect? AddEffectFilter(
        EFF_MGR_TYPE mgrType, EffectResType resType, string effectIdStr, Vector3 start_pos, Vector3 end_pos, long uid, bool mainrole_use,
        float lifeTime, int layer = 0) => null;
}
