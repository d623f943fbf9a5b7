using System.Diagnostics.CodeAnalysis;
using GameEngine.Utils;

namespace GameEngine.EffectNS;

/// <summary>All effects by their numbers: the owner is the last digit. Main thread only.</summary>
[LuaVisible]
public sealed partial class EffectMgr
{
    private const int TypeCount = (int)EFF_MGR_TYPE.MAX_EFF_MGR_TYPE;
    private const int MostNumbers = 10000;

    /// <summary>A number holds its owner's type in the last digit.</summary>
    private const int OwnerDigit = 10;

    private static readonly PerRun<EffectMgr> s_instance = new(static () => new EffectMgr(), static effects => effects.Finish());

    /// <summary>Called with the table of each effect that the scripts have loaded.</summary>
    public LuaLoadEffectCallFunc? lua_load_event;

    private readonly UniqueIDHelper _uniqueIdHelper = new(1, MostNumbers, true);
    private readonly Dictionary<int, Effect>[] _effectsByType = [.. Enumerable.Range(0, TypeCount).Select(static _ => new Dictionary<int, Effect>())];
    private readonly List<int> _idsToRemove = [];
    private readonly List<Effect> _stepped = [];

    private EffectMgr()
    {
        effectNode = new SceneObject("EffectNode");
        effectNode.KeepAcrossScenes();
    }

    [LuaVisible]
    public delegate void LuaLoadEffectCallFunc(ILuaTable effect);

    public static EffectMgr instance => s_instance.Value;

    /// <summary>New effects hang below it.</summary>
    public static SceneObject? effectNode { get; set; }

    /// <summary>Lets scripts add one of several handlers, as of an event.</summary>
    public void add_lua_load_event(LuaLoadEffectCallFunc handler) => lua_load_event += handler;

    public void remove_lua_load_event(LuaLoadEffectCallFunc handler) => lua_load_event -= handler;

    public UniqueIDHelper GetUniqueIDHelper() => _uniqueIdHelper;

    /// <param name="effectIdStr">None shows nothing.</param>
    /// <param name="lifeTime">Seconds; 0 without an end.</param>
    /// <param name="initExec">Has no effect.</param>
    /// <param name="layer">0: as the owner's type has it.</param>
    /// <param name="detailLevel">3 shows all parts, 1 the fewest.</param>
    public Effect? AddEffect(
        EFF_MGR_TYPE mgrType, EffectResType resType, string? effectIdStr, float lifeTime = 0, bool initExec = false, int layer = 0,
        int detailLevel = 3) =>
        AddEffectWithCallFunc(mgrType, resType, effectIdStr, lifeTime, initExec, layer, detailLevel);

    /// <param name="func">Called once the effect's asset is there.</param>
    public Effect? AddEffectWithCallFunc(
        EFF_MGR_TYPE mgrType, EffectResType resType, string? effectIdStr, float lifeTime = 0, bool initExec = false, int layer = 0,
        int detailLevel = 3, Effect.LoadEffectCallFunc? func = null)
    {
        if (mgrType is < 0 or >= EFF_MGR_TYPE.MAX_EFF_MGR_TYPE)
            return null;

        var uid = (int)mgrType + OwnerDigit * _uniqueIdHelper.GetUniqueID();
        var effect = Effect.getEffectCtrl(mgrType, uid, resType, effectIdStr ?? "", lifeTime, layer, detailLevel, func);
        if (_effectsByType[(int)mgrType].TryGetValue(uid, out var earlier))
        {
            GameLogger.Error("特效UID重复{0}", uid);
            End(earlier);
        }

        return _effectsByType[(int)mgrType][uid] = effect;
    }

    /// <summary>None for one that is gone or about to be removed.</summary>
    public Effect? GetEffect(int uniID)
    {
        var type = uniID % OwnerDigit;
        if (type is < 0 or >= TypeCount || _idsToRemove.Contains(uniID) || !_effectsByType[type].TryGetValue(uniID, out var effect))
            return null;
        if (IsAlive(effect))
            return effect;

        _idsToRemove.Add(uniID);
        return null;
    }

    /// <summary>Removes an effect in the next step. The number of one that has ended may be another's by now.</summary>
    public void RemoveEffect(Effect? eff)
    {
        if (IsAlive(eff))
            RemoveEffectByID(eff.uniID);
    }

    /// <summary>Removes an effect in the next step.</summary>
    public void RemoveEffectByID(int uniID) => _idsToRemove.Add(uniID);

    public void RemoveTypeEffect(EFF_MGR_TYPE mgrType)
    {
        ClearFilters();
        foreach (var uid in _effectsByType[(int)mgrType].Keys.ToArray())
        {
            _idsToRemove.Remove(uid);
            Remove(uid);
        }
    }

    public void RemoveAllEffect()
    {
        for (var type = 0; type < TypeCount; type++)
            RemoveTypeEffect((EFF_MGR_TYPE)type);
        _uniqueIdHelper.RemoveAllUniqueID();
        _idsToRemove.Clear();
    }

    public void update(float elapsedTime)
    {
        // Those that are asked for during the removals wait for the next step; scripts may also empty the list then.
        for (var left = _idsToRemove.Count; left > 0 && _idsToRemove.Count > 0; left--)
        {
            var uid = _idsToRemove[0];
            _idsToRemove.RemoveAt(0);
            Remove(uid);
        }

        foreach (var effects in _effectsByType)
            Step(effects, elapsedTime);
        UpdateFilters();
    }

    /// <summary>Ends all effects and the pool; the next use begins anew.</summary>
    public void Destroy()
    {
        s_instance.End();
        EffectObjPool.Destroy();
    }

    public void OnLuaEffectLoadCompleted(ILuaTable effect) => lua_load_event?.Invoke(effect);

    public void printLiveEff()
    {
        foreach (var effect in _effectsByType.SelectMany(static effects => effects.Values).Where(IsAlive))
            GameLogger.Warning("printLiveEff:{0} {1}", effect.uniID, effect.SceneObject.Name);
    }

    internal string GetEffectCountStr()
    {
        var counts = _effectsByType.Select(static effects => effects.Values.Count(IsAlive)).ToArray();
        return $"EffectNode_[{counts.Sum()}] [{string.Join('_', counts.Where(static (count, type) => type < 3 || count > 0))}]";
    }

    private static bool IsAlive([NotNullWhen(true)] Effect? effect) => effect != null && !effect.is_dispose;

    private static void End(Effect effect)
    {
        if (IsAlive(effect))
            effect.dispose();
    }

    private void Remove(int uniID)
    {
        var type = uniID % OwnerDigit;
        if (type is < 0 or >= TypeCount || !_effectsByType[type].Remove(uniID, out var effect))
            return;

        _uniqueIdHelper.RemoveUniqueID(uniID / OwnerDigit);
        End(effect);
    }

    private void Step(Dictionary<int, Effect> effects, float elapsedTime)
    {
        // Callbacks may add effects meanwhile.
        _stepped.Clear();
        _stepped.AddRange(effects.Values);
        foreach (var effect in _stepped)
        {
            if (!IsAlive(effect))
            {
                _idsToRemove.Add(effect.uniID);
                continue;
            }

            effect.CheckDispose();
            if (IsAlive(effect))
                effect.update(elapsedTime);
        }
    }

    private void Finish()
    {
        RemoveAllEffect();
        if (effectNode != null)
            effectNode.DestroyNow();
        effectNode = null;
    }
}
