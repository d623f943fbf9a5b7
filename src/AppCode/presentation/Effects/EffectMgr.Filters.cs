using GameEngine.SceneNS;
using GameEngine.Utils;

namespace GameEngine.EffectNS;

// Rejects effects that would be invisible or exceed the limits.
public sealed partial class EffectMgr
{
    /// <summary>Width of the border around the screen that still counts as visible, as a fraction of the screen.</summary>
    private const float Margin = 0.3f;
    private const float MinCooldown = 0.5f;

    /// <summary>Maximum number of effects with the same name.</summary>
    public static int name_filter_num = 20;

    /// <summary>Maximum number of effects per owner type.</summary>
    public static int total_filter_num = 80;

    /// <summary>End of the cooldown per owner and effect, in game seconds.</summary>
    private readonly Dictionary<(long Owner, string Name), float> _cooldownEnds = [];
    private readonly Dictionary<string, int> _countsByName = [];
    private readonly List<(long, string)> _ended = [];

    /// <summary>
    /// Incremented when the filters are cleared. Effects that were counted in an earlier generation don't reduce the new counts when they
    /// end.
    /// </summary>
    private int _generation = 1;

    /// <summary>Adds an effect, or returns null if it would be invisible or there are too many.</summary>
    /// <param name="uid">ID of the owner. Each owner has its own cooldown per effect.</param>
    /// <param name="mainrole_use">Whether to ignore the limits.</param>
    public Effect? AddEffectFilter(
        EFF_MGR_TYPE mgrType, EffectResType resType, string? effectIdStr, Vector3 pos, long uid, bool mainrole_use, float lifeTime,
        int layer = 0) => AddEffectFilter(mgrType, resType, effectIdStr, pos, pos, uid, mainrole_use, lifeTime, layer);

    /// <summary>
    /// Adds an effect that flies between two positions, or returns null if it would be invisible or there are too many. The effect is
    /// visible if one of the positions is on the screen and neither is in the fog.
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
        if (camera == null || !(IsOnScreen(camera, start_pos) || IsOnScreen(camera, end_pos)))
            return null;

        _cooldownEnds[(uid, effectIdStr)] = Engine.Current.Clock.Time + Math.Max(MinCooldown, lifeTime * 0.5f);
        _countsByName[effectIdStr] = _countsByName.GetValueOrDefault(effectIdStr) + 1;
        var effect = AddEffect(mgrType, resType, effectIdStr, lifeTime, layer: layer);
        effect!.MarkCounted(_generation);
        return effect;
    }

    internal static void removeNameFilter(Effect effect)
    {
        if (s_instance.ValueOrNull is { } effects && effect.WasCountedIn(effects._generation))
            effects._countsByName[effect.idStr]--;
    }

    private static bool IsOnScreen(Camera camera, Vector3 pos)
    {
        var view = camera.WorldToViewportPoint(pos);
        return view.X is > -Margin and < 1 + Margin && view.Y is > -Margin and < 1 + Margin;
    }

    private bool ExceedsLimits(EFF_MGR_TYPE mgrType, string effectIdStr, long uid) =>
        _effectsByType[(int)mgrType].Count > total_filter_num
        || _countsByName.GetValueOrDefault(effectIdStr) >= name_filter_num
        || _cooldownEnds.ContainsKey((uid, effectIdStr));

    private void UpdateFilters()
    {
        var now = Engine.Current.Clock.Time;
        foreach (var (key, end) in _cooldownEnds)
        {
            if (end < now)
                _ended.Add(key);
        }

        foreach (var key in _ended)
            _cooldownEnds.Remove(key);
        _ended.Clear();
    }

    private void ClearFilters()
    {
        _cooldownEnds.Clear();
        _countsByName.Clear();
        _generation++;
    }
}
