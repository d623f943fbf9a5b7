using GameEngine.EffectNS;
using GameEngine.Utils;

namespace GameEngine.CharaSLG;

// Units act in groups. Each group starts its clip after a small random delay, and launches its effects later.
public abstract partial class TroopForce
{
    private const float MaxStartDelay = 0.3f;
    private const float MaxShotDelay = 0.2f;

    private protected GroupActInfo[] _pendingGroupActions = [];

    /// <summary>Whether effects are hidden if their target is in the fog of war. They are always hidden if they start there.</summary>
    private protected virtual bool RequiresVisibleTarget => true;

    private static float SceneTime => Engine.Current.Clock.SceneTime;

    public override void playAni(string ani_name, float ani_speed, int loop_time)
    {
        for (var group = 0; _isVisible && group < _pendingGroupActions.Length; group++)
            ScheduleClip(group, ani_name, ani_speed, loop_time, "stand");
    }

    /// <summary>Each group randomly plays one of two attack clips.</summary>
    public override void playAttack()
    {
        for (var group = 0; _isVisible && group < _pendingGroupActions.Length; group++)
            ScheduleClip(group, Random.Range(0, 2) == 0 ? "attack" : "attack2", 1, 1, "stand");
    }

    public override void playAniWithTime(string ani_name, float time)
    {
        if (CharaSLGAniDataMgr.instance.GetAniData(_modelId, ani_name) is { } clip)
            playAni(ani_name, clip.GetSpeedForDuration(time), 1);
    }

    public override void doAniWithMoveEff(
        string ani_name, float ani_speed, float create_time, string eff_name, Vector3 target_pos, int eff_type, bool is_main_role,
        bool use_for_rt)
    {
        for (var group = 0; _isVisible && group < _pendingGroupActions.Length; group++)
        {
            _pendingGroupActions[group] = new GroupActInfo
            {
                ani_name = ani_name,
                ani_speed = ani_speed,
                ani_delta_time = SceneTime + Random.Range(0, MaxShotDelay),
                next_ani = GetClipAfterShot(ani_name),
                ani_loop_time = 1,
                eff_create = true,
                eff_create_time = create_time,
                eff_name = eff_name,
                eff_type = eff_type,
                is_main_role = is_main_role,
                use_for_rt = use_for_rt,
                target_pos = target_pos,
            };
        }
    }

    public override void doAniWithMoveEffAndTime(
        string ani_name, float time, float create_time, string eff_name, Vector3 target_pos, int eff_type, bool is_main_role)
    {
        var clips = CharaSLGAniDataMgr.instance;
        var clip = clips.GetAniData(_modelId, ani_name);
        if (clip == null && ani_name == "attack2")
        {
            ani_name = "attack";
            clip = clips.GetAniData(_modelId, ani_name);
        }

        if (clip != null)
            doAniWithMoveEff(ani_name, clip.GetSpeedForDuration(time), create_time, eff_name, target_pos, eff_type, is_main_role, false);
    }

    private protected void ScheduleClip(int groupIndex, string clipName, float speed, int loopCount, string nextClipName) =>
        _pendingGroupActions[groupIndex] = new GroupActInfo
        {
            ani_name = clipName,
            ani_speed = speed,
            ani_delta_time = SceneTime + Random.Range(0, MaxStartDelay),
            next_ani = nextClipName,
            ani_loop_time = loopCount,
            eff_create_time = -1,
        };

    private protected virtual string GetClipAfterShot(string clipName) => clipName == "throw_atk" ? "throw_idle" : "stand";

    private protected virtual SLGCharaDefine.EffectBezierParam GetTrajectory(int effectType) => SLGCharaDefine.GetBezierParma(effectType);

    private protected virtual float GetFlightTime(SLGCharaDefine.EffectBezierParam trajectory, float distance) =>
        trajectory.GetFlightTime(distance);

    /// <summary>Returns the unit that acts for a slot. It may stand in another slot, because units are sorted.</summary>
    private protected virtual UnitInfo GetActingUnit(int slotIndex) => _allUnits[slotIndex];

    private protected override void UpdateGroupAni()
    {
        var now = SceneTime;
        for (var group = 0; group < _pendingGroupActions.Length; group++)
        {
            ref var action = ref _pendingGroupActions[group];
            if (action.ani_delta_time > 0 && now > action.ani_delta_time)
            {
                StartClip(group, action);
                if (action.eff_create_time > -1)
                    action.eff_create_time += now;
                action.ani_delta_time = 0;
            }

            if (action.ani_delta_time <= 0 && action.eff_create && now > action.eff_create_time)
            {
                action.eff_create = false;
                action.eff_create_time = -1;
                Shoot(group, action);
            }
        }
    }

    private void StartClip(int groupIndex, in GroupActInfo action)
    {
        foreach (var slot in _slotsByGroup[groupIndex])
        {
            if (GetActingUnit(slot.id) is { is_die: false } info)
                info.unit.PlayAni(action.ani_name, action.ani_speed, action.next_ani, action.ani_loop_time, null);
        }
    }

    private void Shoot(int groupIndex, GroupActInfo action)
    {
        if (string.IsNullOrEmpty(action.eff_name))
            return;

        var trajectory = GetTrajectory(action.eff_type);
        foreach (var slot in _slotsByGroup[groupIndex])
        {
            if (GetActingUnit(slot.id) is { is_die: false } info)
                Shoot(info, action, trajectory);
        }
    }

    private void Shoot(UnitInfo info, in GroupActInfo action, SLGCharaDefine.EffectBezierParam trajectory)
    {
        var start = info.unit.localPosition + Vector3.Transform(trajectory.caster_offset, _rotation);
        var end = action.target_pos + _slotOffsets[info.pos_id] + Vector3.Transform(trajectory.target_offset, _rotation);
        var time = GetFlightTime(trajectory, Vector3.Distance(start, end));
        var effects = EffectMgr.instance;
        var effect = action.use_for_rt
            ? effects.AddEffect(EFF_MGR_TYPE.MiniBattle, EffectResType.Skill, action.eff_name, time)
            : effects.AddEffectFilter(
                EFF_MGR_TYPE.Battle, EffectResType.Skill, action.eff_name, start, RequiresVisibleTarget ? end : start,
                GetUnitUid(info.pos_id), action.is_main_role, time);
        if (effect == null)
            return;

        effect.setPos(start);
        BezierMgr.StartBezierMoveC(
            effect.Transform, start, end, time, null, null, 0, 0,
            trajectory.min_dist, trajectory.max_dist, trajectory.min_angle, trajectory.max_angle, trajectory.time_pow);
    }
}

/// <summary>The pending actions of a group of units.</summary>
internal struct GroupActInfo
{
    public string ani_name;
    public float ani_speed;

    /// <summary>When to start the clip, in seconds since the scene was loaded; 0 if there is none to start.</summary>
    public float ani_delta_time;

    public string next_ani;
    public int ani_loop_time;

    /// <summary>Whether an effect is still to be launched.</summary>
    public bool eff_create;

    /// <summary>Seconds from the clip's start to the effect. Replaced with the absolute time once the clip starts.</summary>
    public float eff_create_time;

    public string eff_name;
    public int eff_type;

    /// <summary>Whether the effect ignores the limits on the number of effects.</summary>
    public bool is_main_role;

    /// <summary>Whether the effect belongs to the mini battle, in which all effects are shown.</summary>
    public bool use_for_rt;

    public Vector3 target_pos;
}
