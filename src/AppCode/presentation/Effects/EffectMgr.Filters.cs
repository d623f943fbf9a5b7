using GameEngine.SceneNS;
using GameEngine.Utils;

namespace GameEngine.EffectNS;

// Refuses effects that nobody would see, or that are too many.
public sealed partial class EffectMgr
{
    /// <summary>A part of the screen on each side of it that still counts as seen.</summary>
    private const float Margin = 0.3f;
    private const float ShortestRest = 0.5f;

    /// <summary>Effects of one name, and of one owner's type.</summary>
    public static int name_filter_num = 20;
    public static int total_filter_num = 80;

    /// <summary>Until when an owner gets no second effect of a name, in game seconds.</summary>
    private readonly Dictionary<(long Owner, string Name), float> _restEnds = [];
    private readonly Dictionary<string, int> _countsByName = [];
    private readonly List<(long, string)> _ended = [];

    /// <summary>Counts the times that the filters were cleared; effects that were counted before are not counted off.</summary>
    private int _round = 1;

    /// <summary>None when the effect would not be seen, or there are too many.</summary>
    /// <param name="uid">The owner, who gets the same effect again only after a while.</param>
    /// <param name="mainrole_use">Whether the limits don't count.</param>
    public Effect? AddEffectFilter(
        EFF_MGR_TYPE mgrType, EffectResType resType, string? effectIdStr, Vector3 pos, long uid, bool mainrole_use, float lifeTime,
        int layer = 0) => AddEffectFilter(mgrType, resType, effectIdStr, pos, pos, uid, mainrole_use, lifeTime, layer);

    /// <summary>For an effect that flies; it is seen when one end of its way is on the screen and both lie outside the fog.</summary>
    public Effect? AddEffectFilter(
        EFF_MGR_TYPE mgrType, EffectResType resType, string? effectIdStr, Vector3 start_pos, Vector3 end_pos, long uid, bool mainrole_use,
        float lifeTime, int layer = 0)
    {
        effectIdStr ??= "";
        if (mgrType is < 0 or >= EFF_MGR_TYPE.MAX_EFF_MGR_TYPE || (!mainrole_use && IsTooMuch(mgrType, effectIdStr, uid)))
            return null;

        var fog = FOWManager.instance;
        if (fog.enable_fow && !(fog.IsVisible(start_pos) && fog.IsVisible(end_pos)))
            return null;
        var camera = CameraUtils.GetCurCamera();
        if (camera == null || !(IsOnScreen(camera, start_pos) || IsOnScreen(camera, end_pos)))
            return null;

        _restEnds[(uid, effectIdStr)] = Engine.Current.Clock.Time + Math.Max(ShortestRest, lifeTime * 0.5f);
        _countsByName[effectIdStr] = _countsByName.GetValueOrDefault(effectIdStr) + 1;
        var effect = AddEffect(mgrType, resType, effectIdStr, lifeTime, layer: layer);
        effect!.MarkCounted(_round);
        return effect;
    }

    internal static void removeNameFilter(Effect effect)
    {
        if (s_instance.ValueOrNull is { } effects && effect.WasCountedIn(effects._round))
            effects._countsByName[effect.idStr]--;
    }

    private static bool IsOnScreen(Camera camera, Vector3 pos)
    {
        var place = camera.WorldToViewportPoint(pos);
        return place.X is > -Margin and < 1 + Margin && place.Y is > -Margin and < 1 + Margin;
    }

    private bool IsTooMuch(EFF_MGR_TYPE mgrType, string effectIdStr, long uid) =>
        _effectsByType[(int)mgrType].Count > total_filter_num
        || _countsByName.GetValueOrDefault(effectIdStr) >= name_filter_num
        || _restEnds.ContainsKey((uid, effectIdStr));

    private void UpdateFilters()
    {
        var now = Engine.Current.Clock.Time;
        foreach (var (key, end) in _restEnds)
        {
            if (end < now)
                _ended.Add(key);
        }

        foreach (var key in _ended)
            _restEnds.Remove(key);
        _ended.Clear();
    }

    private void ClearFilters()
    {
        _restEnds.Clear();
        _countsByName.Clear();
        _round++;
    }
}
