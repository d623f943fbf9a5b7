namespace GameEngine.CharaSLG;

// What the kinds of armies do in their own way.
public abstract partial class CharaSLGForce
{
    public virtual void SetScale(float scale)
    {
    }

    /// <summary>Leaves as many figures alive as the strength from 0 to 1 asks for; others die or rise again.</summary>
    /// <param name="min_dist">How far the dead are thrown back.</param>
    public virtual void setPercentDieFly(float percent, bool play_die_ani, float min_dist, float max_dist)
    {
    }

    public virtual void setPercent(float percent, bool play_die_ani) => setPercentDieFly(percent, play_die_ani, 0, 0);

    /// <summary>Throws the figures back.</summary>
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

    /// <param name="tex_id">-1: a look by chance for each figure.</param>
    public virtual void changeTexID(int tex_id)
    {
    }

    public virtual void changeModelAndTex(int model_id, int tex_id)
    {
        changeModel(model_id);
        changeTexID(tex_id);
    }

    /// <summary>Takes another template, or another mesh.</summary>
    public virtual void changeExtID(int ext_id)
    {
    }

    public virtual void changeFormType(FORM_TYPE form_type)
    {
    }

    public virtual void copyPos(int copyForm)
    {
    }

    /// <summary>Puts the figures on their places.</summary>
    /// <param name="force_pos">Whether to do it at once; else they only learn of a turn.</param>
    /// <param name="setAni">Whether those that do nothing stand then.</param>
    public virtual void setUnitPos(bool force_pos, bool setAni)
    {
    }

    public virtual void setUnitRotation(Quaternion r) => BeginTurn();

    public virtual void playAni(string ani_name, float ani_speed, int loop_time)
    {
    }

    /// <summary>Plays a clip so fast that it lasts a time, but not slower than it is.</summary>
    public virtual void playAniWithTime(string ani_name, float time)
    {
    }

    public virtual void playAttack() => playAni("attack", 1, 1);

    public virtual void playPrepareSkill()
    {
    }

    /// <summary>Plays a clip, and lets an effect fly from each figure to the target.</summary>
    /// <param name="create_time">Seconds from the start of the clip to that of the effect.</param>
    /// <param name="eff_type">How it flies.</param>
    /// <param name="is_main_role">Whether the limits for effects don't count.</param>
    /// <param name="use_for_rt">Whether it belongs to the small battle.</param>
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

    private protected abstract void CreateUnits(bool playIdleAni, bool isBigMap, bool instUnit);

    private protected abstract void DisposeUnits();

    private protected virtual void UpdateGroupAni()
    {
    }

    private protected virtual void UpdateUnitRotate()
    {
    }

    /// <summary>Lets the figures follow; true once all are in place.</summary>
    private protected virtual bool UpdateUnitMove() => true;

    /// <summary>False when nothing is left to do for the shadow.</summary>
    private protected virtual bool UpdateShadowDepth() => false;

    /// <summary>Whether the kind has made the turn in its own way.</summary>
    private protected virtual bool CheckSpecialRotate() => false;

    private protected virtual void UpdateHide()
    {
    }
}
