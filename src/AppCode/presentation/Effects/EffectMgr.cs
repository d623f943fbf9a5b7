using System.Diagnostics.CodeAnalysis;
using GameEngine.SceneNS;
using GameEngine.Utils;

namespace GameEngine.EffectNS;

/// <summary>Creates, updates and removes effects. Main thread only.</summary>
[LuaVisible]
public sealed class EffectMgr
{
    private const int OwnerTypeCount = (int)EFF_MGR_TYPE.MAX_EFF_MGR_TYPE;
    private const int MaxIds = 10000;

    /// <summary>Factor that reserves the last digit of an effect's ID for the owner type.</summary>
    private const int IdStride = 10;

    /// <summary>Width of the border around the screen that still counts as visible, as a fraction of the screen.</summary>
    private const float ScreenMargin = 0.3f;

    private const float MinCooldown = 0.5f;

    private static readonly SessionSingleton<EffectMgr> s_instance = new(static () => new EffectMgr(), static effects => effects.Shutdown());

    /// <summary>Maximum number of effects with the same name.</summary>
    public static int name_filter_num = 20;

    /// <summary>Maximum number of effects per owner type.</summary>
    public static int total_filter_num = 80;

    /// <summary>Called with the Lua table of each effect that the scripts have loaded.</summary>
    public LuaLoadEffectCallFunc? lua_load_event;

    private readonly UniqueIDHelper _uniqueIdHelper = new(1, MaxIds, true);
    private readonly Dictionary<int, Effect>[] _effectsByType =
        [.. Enumerable.Range(0, OwnerTypeCount).Select(static _ => new Dictionary<int, Effect>())];
    private readonly List<int> _idsToRemove = [];
    private readonly List<Effect> _effectsToStep = [];

    /// <summary>When each owner's cooldown for an effect ends, in seconds of game time.</summary>
    private readonly Dictionary<(long Owner, string Name), float> _cooldownEndTimes = [];

    private readonly Dictionary<string, int> _countsByName = [];
    private readonly List<(long, string)> _expiredCooldowns = [];

    /// <summary>
    /// Incremented when the counts by name are reset. Effects that were counted before don't reduce the new counts when they end.
    /// </summary>
    private int _countGeneration = 1;

    private EffectMgr()
    {
        effectNode = new SceneObject("EffectNode");
        effectNode.KeepAcrossScenes();
    }

    public static EffectMgr instance => s_instance.Value;

    /// <summary>Parent of all new effects.</summary>
    public static SceneObject? effectNode { get; set; }

    public void add_lua_load_event(LuaLoadEffectCallFunc handler) => lua_load_event += handler;

    public void remove_lua_load_event(LuaLoadEffectCallFunc handler) => lua_load_event -= handler;

    public UniqueIDHelper GetUniqueIDHelper() => _uniqueIdHelper;

    /// <param name="effectIdStr">Name of the effect. If null, nothing is shown.</param>
    /// <param name="lifeTime">In seconds; 0 for an unlimited time.</param>
    /// <param name="initExec">Has no effect.</param>
    /// <param name="layer">
    /// If 0, ARShow and MiniBattle effects have their own layer. All others appear in the 3D world, even those of the type UI.
    /// </param>
    /// <param name="detailLevel">3 shows all parts, 0 the fewest.</param>
    public Effect? AddEffect(
        EFF_MGR_TYPE mgrType, EffectResType resType, string? effectIdStr, float lifeTime = 0, bool initExec = false, int layer = 0,
        int detailLevel = 3) =>
        AddEffectWithCallFunc(mgrType, resType, effectIdStr, lifeTime, initExec, layer, detailLevel);

    /// <param name="func">Called once the effect has its asset.</param>
    public Effect? AddEffectWithCallFunc(
        EFF_MGR_TYPE mgrType, EffectResType resType, string? effectIdStr, float lifeTime = 0, bool initExec = false, int layer = 0,
        int detailLevel = 3, Effect.LoadEffectCallFunc? func = null)
    {
        if (mgrType is < 0 or >= EFF_MGR_TYPE.MAX_EFF_MGR_TYPE)
            return null;

        var uid = (int)mgrType + IdStride * _uniqueIdHelper.GetUniqueID();
        var effect = Effect.getEffectCtrl(mgrType, uid, resType, effectIdStr ?? "", lifeTime, layer, detailLevel, func);
        if (_effectsByType[(int)mgrType].TryGetValue(uid, out var earlier))
        {
            GameLogger.Error("特效UID重复{0}", uid);
            DisposeIfAlive(earlier);
        }

        return _effectsByType[(int)mgrType][uid] = effect;
    }

    /// <summary>Finds an effect by its ID. Returns null if the effect has ended or is about to be removed.</summary>
    public Effect? GetEffect(int uniID)
    {
        var type = uniID % IdStride;
        if (type is < 0 or >= OwnerTypeCount || _idsToRemove.Contains(uniID) || !_effectsByType[type].TryGetValue(uniID, out var effect))
            return null;
        if (IsAlive(effect))
            return effect;

        _idsToRemove.Add(uniID);
        return null;
    }

    /// <summary>Removes an effect in the next update. Ignores an effect that has ended, because its ID may have been reused.</summary>
    public void RemoveEffect(Effect? eff)
    {
        if (IsAlive(eff))
            RemoveEffectByID(eff.uniID);
    }

    /// <summary>Removes an effect in the next update.</summary>
    public void RemoveEffectByID(int uniID) => _idsToRemove.Add(uniID);

    public void RemoveTypeEffect(EFF_MGR_TYPE mgrType)
    {
        ResetCountsAndCooldowns();
        foreach (var uid in _effectsByType[(int)mgrType].Keys.ToArray())
        {
            _idsToRemove.Remove(uid);
            RemoveImmediately(uid);
        }
    }

    public void RemoveAllEffect()
    {
        for (var type = 0; type < OwnerTypeCount; type++)
            RemoveTypeEffect((EFF_MGR_TYPE)type);
        _uniqueIdHelper.RemoveAllUniqueID();
        _idsToRemove.Clear();
    }

    public void update(float elapsedTime)
    {
        // Removals requested by callbacks are processed in the next update. Callbacks may also clear the list.
        for (var remaining = _idsToRemove.Count; remaining > 0 && _idsToRemove.Count > 0; remaining--)
        {
            var uid = _idsToRemove[0];
            _idsToRemove.RemoveAt(0);
            RemoveImmediately(uid);
        }

        foreach (var effects in _effectsByType)
            Step(effects, elapsedTime);
        RemoveExpiredCooldowns();
    }

    /// <summary>Removes all effects and destroys the pool. The next use creates a new manager.</summary>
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

    /// <summary>Adds an effect, or returns null if it would be invisible, is on cooldown or exceeds a limit.</summary>
    /// <param name="uid">ID of the owner. Each owner has its own cooldown per effect.</param>
    /// <param name="mainrole_use">Whether to ignore the cooldown and the limits.</param>
    public Effect? AddEffectFilter(
        EFF_MGR_TYPE mgrType, EffectResType resType, string? effectIdStr, Vector3 pos, long uid, bool mainrole_use, float lifeTime,
        int layer = 0) => AddEffectFilter(mgrType, resType, effectIdStr, pos, pos, uid, mainrole_use, lifeTime, layer);

    /// <summary>
    /// Adds an effect that the caller moves between two positions, or returns null if it would be invisible, is on cooldown or exceeds a
    /// limit. The effect is visible if one of the positions is on the screen and neither is in the fog.
    /// </summary>
    public Effect? AddEffectFilter(
        EFF_MGR_TYPE mgrType, EffectResType resType, string? effectIdStr, Vector3 start_pos, Vector3 end_pos, long uid, bool mainrole_use,
        float lifeTime, int layer = 0)
    {
        effectIdStr ??= "";
        if (mgrType is < 0 or >= EFF_MGR_TYPE.MAX_EFF_MGR_TYPE || (!mainrole_use && ExceedsLimits(mgrType, effectIdStr, uid)))
            return null;

        var fog = FOWManager.instance;
        if (fog.enable_fow && !(fog.IsVisible(start_pos) && fog.IsVisible(end_pos)))
            return null;
        var camera = CameraUtils.GetCurCamera();
        if (camera == null || !(IsNearScreen(camera, start_pos) || IsNearScreen(camera, end_pos)))
            return null;

        _cooldownEndTimes[(uid, effectIdStr)] = Engine.Current.Clock.Time + Math.Max(MinCooldown, lifeTime * 0.5f);
        _countsByName[effectIdStr] = _countsByName.GetValueOrDefault(effectIdStr) + 1;
        var effect = AddEffect(mgrType, resType, effectIdStr, lifeTime, layer: layer);
        effect!.MarkCounted(_countGeneration);
        return effect;
    }

    internal string GetEffectCountStr()
    {
        var counts = _effectsByType.Select(static effects => effects.Values.Count(IsAlive)).ToArray();
        var listed = counts.Where(static (count, type) => type < (int)EFF_MGR_TYPE.Custom || count > 0);
        return $"EffectNode_[{counts.Sum()}] [{string.Join('_', listed)}]";
    }

    internal static void removeNameFilter(Effect effect)
    {
        if (s_instance.ValueOrNull is { } effects && effect.WasCountedIn(effects._countGeneration))
            effects._countsByName[effect.idStr]--;
    }

    private static bool IsAlive([NotNullWhen(true)] Effect? effect) => effect != null && !effect.is_dispose;

    private static void DisposeIfAlive(Effect effect)
    {
        if (IsAlive(effect))
            effect.dispose();
    }

    private void RemoveImmediately(int uniID)
    {
        var type = uniID % IdStride;
        if (type is < 0 or >= OwnerTypeCount || !_effectsByType[type].Remove(uniID, out var effect))
            return;

        _uniqueIdHelper.RemoveUniqueID(uniID / IdStride);
        DisposeIfAlive(effect);
    }

    private void Step(Dictionary<int, Effect> effects, float elapsedTime)
    {
        // Iterate over a copy, because callbacks may add effects.
        _effectsToStep.Clear();
        _effectsToStep.AddRange(effects.Values);
        foreach (var effect in _effectsToStep)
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

    private void Shutdown()
    {
        RemoveAllEffect();
        if (effectNode != null)
            effectNode.DestroyNow();
        effectNode = null;
    }

    private static bool IsNearScreen(Camera camera, Vector3 pos)
    {
        var view = camera.WorldToViewportPoint(pos);
        return view.X is > -ScreenMargin and < 1 + ScreenMargin && view.Y is > -ScreenMargin and < 1 + ScreenMargin;
    }

    private bool ExceedsLimits(EFF_MGR_TYPE ownerType, string effectName, long ownerId) =>
        _effectsByType[(int)ownerType].Count > total_filter_num
        || _countsByName.GetValueOrDefault(effectName) >= name_filter_num
        || _cooldownEndTimes.ContainsKey((ownerId, effectName));

    private void RemoveExpiredCooldowns()
    {
        var now = Engine.Current.Clock.Time;
        foreach (var (key, end) in _cooldownEndTimes)
        {
            if (end < now)
                _expiredCooldowns.Add(key);
        }

        foreach (var key in _expiredCooldowns)
            _cooldownEndTimes.Remove(key);
        _expiredCooldowns.Clear();
    }

    private void ResetCountsAndCooldowns()
    {
        _cooldownEndTimes.Clear();
        _countsByName.Clear();
        _countGeneration++;
    }

    [LuaVisible]
    public delegate void LuaLoadEffectCallFunc(ILuaTable effect);
}

/// <summary>The owner type of an effect. Also the last digit of the effect's ID.</summary>
[LuaVisible]
public enum EFF_MGR_TYPE
{
    Common = 0,
    UI = 1,
    Battle = 2,
    Custom = 3,
    ARShow = 4,
    MiniBattle = 5,

    /// <summary>Number of types.</summary>
    MAX_EFF_MGR_TYPE = 6,
}
