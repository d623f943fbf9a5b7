using GameEngine.GameData;
using GameEngine.UpdateSys;
using GameEngine.Utils;

namespace GameEngine.CharaSLG;

/// <summary>An army with several models that march together, such as spearmen and carts.</summary>
[LuaVisible]
public sealed class CharaSLGComplexForce : TroopForce
{
    private const int ArrowEffectType = 1;
    private const float EffectFlightTime = 0.8f;

    private static readonly SLGCharaDefine.EffectBezierParam s_arrowTrajectory = new()
    {
        caster_offset = new Vector3(0, 0, -6.5f),
        target_offset = new Vector3(0, 0, 7.5f),
        min_dist = 40,
        max_dist = 55,
        min_angle = 40,
        max_angle = 45,
        time_pow = 1.5f,
    };

    private static readonly SLGCharaDefine.EffectBezierParam s_defaultTrajectory = new()
    {
        caster_offset = Vector3.UnitY,
        target_offset = Vector3.UnitY,
        min_dist = 35,
        max_dist = 45,
        min_angle = 10,
        max_angle = 10,
        time_pow = 1.5f,
    };

    private int[] _modelIds = [];

    /// <summary>For each model, the number of units in each formation.</summary>
    private int[][] _unitCountsByModel = [];

    private protected override ArmyType Type => ArmyType.Mixed;

    private protected override float ArrivalDistance => 0.15f;

    private protected override bool RequiresVisibleTarget => false;

    private protected override (int, int) MaxKnockbackAngles => (55, 55);

    /// <summary>Whether the models together have as many units in a formation as the template. Logs an error if not.</summary>
    internal static bool MatchesSlotCount(SLGForceData data, int[] modelIds, int[][] unitCounts, FORM_TYPE formationType)
    {
        var form = (int)formationType;
        if (modelIds.Length == unitCounts.Length && unitCounts.All(row => row.Length > form && row[form] >= 0)
            && unitCounts.Sum(row => row[form]) == data.unit_count[form])
            return true;

        GameLogger.Error($"部队数据{data.id}的兵种数量有误");
        return false;
    }

    internal void createForce(
        long uid, int[] model_id_arr, int[][] unit_count_arr, int tex_id, int ext_id, bool use_real_shadow, string prefix,
        bool playIdleAni, bool bigMap, bool instUnit)
    {
        (_modelIds, _unitCountsByModel) = (Array.ConvertAll(model_id_arr, DLCManager.GetDefaultModelID), unit_count_arr);
        createForce(uid, 0, tex_id, ext_id, use_real_shadow, prefix, playIdleAni, bigMap, instUnit);
    }

    /// <summary>Limits the number of active units. 0 activates all units of the template.</summary>
    public void setUnitCount(int count) => SetActiveUnitCount(count);

    public override void changeFormType(FORM_TYPE form_type)
    {
        if (form_type == _formation || !HasFormation(form_type) || !MatchesSlotCount(_template!, _modelIds, _unitCountsByModel, form_type))
            return;

        var haveCountsChanged = _unitCountsByModel.Any(row => row[(int)form_type] != row[(int)_formation]);
        _formation = form_type;
        if (!haveCountsChanged)
        {
            GroupSlots(sortUnits: false);
            return;
        }

        RecreateUnits();
        setUnitPos(true, true);
    }

    /// <summary>Plays the clip once, whatever <paramref name="loop_time"/> is.</summary>
    public override void playAni(string ani_name, float ani_speed, int loop_time) => base.playAni(ani_name, ani_speed, 1);

    private protected override int GetModelId(int unitIndex)
    {
        var type = 0;
        for (; unitIndex >= _unitCountsByModel[type][(int)_formation]; type++)
            unitIndex -= _unitCountsByModel[type][(int)_formation];
        return _modelIds[type];
    }

    private protected override float GetWalkSpeed(float distance) =>
        distance > 0.3f ? Math.Min(FollowSpeed * 1.3f, distance * 1.5f + FollowSpeed) : FollowSpeed * 0.98f;

    private protected override string GetClipAfterShot(string clipName) => "stand";

    private protected override SLGCharaDefine.EffectBezierParam GetTrajectory(int effectType) =>
        effectType == ArrowEffectType ? s_arrowTrajectory : s_defaultTrajectory;

    private protected override float GetFlightTime(SLGCharaDefine.EffectBezierParam trajectory, float distance) => EffectFlightTime;
}
