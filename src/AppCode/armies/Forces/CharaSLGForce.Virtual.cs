namespace GameEngine.CharaSLG;

// Operations that each type of army implements in its own way. By default they do nothing.
public abstract partial class CharaSLGForce
{
    public virtual void SetScale(float scale)
    {
    }

    /// <summary>Sets the army's strength from 0 to 1. Units die or revive to match it.</summary>
    /// <param name="min_dist">The minimum distance by which dying units are thrown back.</param>
    public virtual void setPercentDieFly(float percent, bool play_die_ani, float min_dist, float max_dist)
    {
    }

    public virtual void setPercent(float percent, bool play_die_ani) => setPercentDieFly(percent, play_die_ani, 0, 0);

    /// <summary>Throws the units back and stuns them.</summary>
    public virtual void hitFly(float min_dist, float max_dist)
    {
    }

    public virtual void hitFlyWithoutAni(float min_dist, float max_dist)
    {
    }

    public virtual void SetVisible(bool flag)
    {
    }

    public virtual void showBroken(bool flag, string effect_name)
    {
    }

    public virtual void changeModel(int model_id)
    {
    }

    /// <param name="tex_id">-1 for a random texture per unit.</param>
    public virtual void changeTexID(int tex_id)
    {
    }

    public virtual void changeModelAndTex(int model_id, int tex_id)
    {
        changeModel(model_id);
        changeTexID(tex_id);
    }

    /// <summary>Changes the army's template or, for a boss, the mesh.</summary>
    public virtual void changeExtID(int ext_id)
    {
    }

    public virtual void changeFormType(FORM_TYPE form_type)
    {
    }

    public virtual void copyPos(int copyForm)
    {
    }

    /// <summary>Moves the units to their slots.</summary>
    /// <param name="force_pos">Whether to move the units immediately. Otherwise, only updates the slots if the army has turned.</param>
    /// <param name="setAni">Whether units that neither attack nor walk play the "stand" clip.</param>
    public virtual void setUnitPos(bool force_pos, bool setAni)
    {
    }

    public virtual void setUnitRotation(Quaternion r) => BeginRotation();

    public virtual void playAni(string ani_name, float ani_speed, int loop_time)
    {
    }

    /// <summary>Plays a clip fast enough to end after a number of seconds, but never slower than normal.</summary>
    public virtual void playAniWithTime(string ani_name, float time)
    {
    }

    public virtual void playAttack() => playAni("attack", 1, 1);

    public virtual void playPrepareSkill()
    {
    }

    /// <summary>Plays a clip and launches an effect from each unit to the target.</summary>
    /// <param name="create_time">Seconds from the start of the clip to the launch.</param>
    /// <param name="eff_type">The trajectory, see <see cref="SLGCharaDefine"/>.</param>
    /// <param name="is_main_role">Whether to ignore the limits on the number of effects.</param>
    /// <param name="use_for_rt">Whether the effect belongs to the mini battle, in which all effects are shown.</param>
    public virtual void doAniWithMoveEff(
        string ani_name, float ani_speed, float create_time, string eff_name, Vector3 target_pos, int eff_type, bool is_main_role,
        bool use_for_rt)
    {
    }

    public virtual void doAniWithMoveEffAndTime(
        string ani_name, float time, float create_time, string eff_name, Vector3 target_pos, int eff_type, bool is_main_role)
    {
    }

    public void doAniWithMoveEffWithType(
        string ani_name, string eff_name, Vector3 target_pos, int eff_type, bool is_main_role, bool use_for_rt) =>
        doAniWithMoveEff(
            ani_name, 1, SLGCharaDefine.GetBezierParma(eff_type).create_time, eff_name, target_pos, eff_type, is_main_role, use_for_rt);

    public virtual int getLivingUnit() => 0;

    public virtual void EquipWeapon(int weapon_id)
    {
    }

    public virtual void SetFlash(Color flash_color, float flash_time, float total_time)
    {
    }

    public virtual void BeginAlphaFade(float fadeTime, float startValue, float endValue)
    {
    }

    public virtual void EndAlphaFade()
    {
    }

    public virtual void RefrashShadow()
    {
    }

    public virtual void SetBound(float width, float height)
    {
    }

    public virtual void SetIgnoreY(bool ignore_y)
    {
    }

    private protected abstract void CreateUnits(bool playIdleAni, bool isBigMap, bool useInstancing);

    private protected abstract void DisposeUnits();

    /// <summary>Starts the pending clips and effects of groups of units.</summary>
    private protected virtual void UpdateGroupAni()
    {
    }

    private protected virtual void UpdateUnitRotate()
    {
    }

    /// <summary>Moves the units toward their slots. Returns true once all have arrived.</summary>
    private protected virtual bool UpdateUnitMove() => true;

    /// <summary>Returns false once the shadow needs no further updates.</summary>
    private protected virtual bool UpdateShadowDepth() => false;

    /// <summary>
    /// Completes a large rotation immediately if this type of army supports that. Returns false if the army has to turn gradually.
    /// </summary>
    private protected virtual bool CheckSpecialRotate() => false;

    /// <summary>Hides units that have been dead for a while.</summary>
    private protected virtual void UpdateHide()
    {
    }
}
