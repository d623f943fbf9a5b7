namespace GameEngine.CharaSLG;

/// <summary>A boss: an army of one large figure.</summary>
public sealed class CharaSLGBossForce : CharaSLGForce
{
    private const float CorpseTime = 2;
    private const float ArrivedDistance = 0.01f;
    private const float NearDistance = 0.3f;

    private CharaSLGBoss? _boss;

    /// <summary>The strength from 0 to 1; -1 before it is known.</summary>
    private float _cur_percent = -1;

    /// <summary>Game time at which the dead boss vanishes; 0 when it has, or lives.</summary>
    private float _hide_time;

    /// <summary>Whether its look waits for the table that tells which looks there are.</summary>
    private bool _needs_look;

    private static float Now => Engine.Current.Clock.Time;

    private ulong FigureUid => (ulong)(_uid * 100);

    public override void SetScale(float scale)
    {
        _scale = scale;
        _boss!.scale = scale;
    }

    public override void setPercent(float percent, bool play_die_ani) => setPercentDieFly(percent, play_die_ani, 2, 5);

    /// <summary>At 0 the boss dies, above it rises again.</summary>
    public override void setPercentDieFly(float percent, bool play_die_ani, float min_dist, float max_dist)
    {
        percent = Math.Max(percent, 0);
        if (percent == _cur_percent)
            return;

        _cur_percent = percent;
        if (percent == 0)
            Die();
        else if (_boss!.IsDead)
            Revive();
    }

    public override void SetVisible(bool flag)
    {
        if (flag == _is_visible)
            return;

        _is_visible = flag;
        ShowFigure();
    }

    public override void showBroken(bool flag, string effect_name) => _boss!.showBroken(flag, effect_name);

    public override void changeModel(int model_id) => changeModelAndTex(model_id, _tex_id);

    public override void changeTexID(int tex_id) => changeModelAndTex(_model_id, tex_id);

    /// <summary>Takes another look, with the usual mesh.</summary>
    public override void changeModelAndTex(int model_id, int tex_id)
    {
        if (!_needs_look && tex_id > CharaSLGAniDataMgr.instance.GetModelTexCnt(model_id))
            tex_id = 0;
        if (model_id == _model_id && tex_id == _tex_id)
            return;

        (_model_id, _tex_id, _ext_id) = (model_id, tex_id, 0);
        ShowLook();
    }

    public override void changeExtID(int ext_id)
    {
        if (!_needs_look && ext_id >= CharaSLGAniDataMgr.instance.GetModelMeshCnt(_model_id))
            ext_id = 0;
        if (ext_id == _ext_id)
            return;

        _ext_id = ext_id;
        ShowLook();
    }

    public override void setUnitPos(bool force_pos, bool setAni)
    {
        _boss!.SetPos(_force_cur_pos);

        // Else it would go back to where it was sent before.
        if (!GetIsMoving() && _boss.ctrl!.isMoveing())
            _boss.ctrl.stopMove();
    }

    public override void playAni(string ani_name, float ani_speed, int loop_time)
    {
        _boss!.setAnimSpeed(ani_speed);
        Play(ani_name);
    }

    public override void playAniWithTime(string ani_name, float time) => playAni(ani_name, 1, 0);

    public override int getLivingUnit() => 1;

    public override void EquipWeapon(int weapon_id) => _boss!.EquipWeapon(weapon_id);

    public override void SetFlash(Color flash_color, float flash_time, float total_time) =>
        _boss!.SetFlash(flash_color, flash_time, total_time);

    public override void BeginAlphaFade(float fadeTime, float startValue, float endValue) =>
        _boss!.BeginAlphaFade(fadeTime, startValue, endValue);

    public override void EndAlphaFade() => _boss!.EndAlphaFade();

    public override void RefrashShadow() => _boss!.RefrashShadow();

    public override void SetBound(float width, float height) => _boss!.ctrl!.changeCharBound(width, height);

    public override void SetIgnoreY(bool ignore_y) => _boss!.ctrl!.SetIgnoreY(ignore_y);

    private protected override void createUnit(bool playIdleAni, bool isBigMap, bool instUnit)
    {
        _boss = CharaSLGBossMgr.Instance.AddUnit(FigureUid, parent, layer);
        ShowLook();
    }

    private protected override void disposeUnit()
    {
        if (_boss != null)
            CharaSLGBossMgr.Instance.RemoveUnit(FigureUid);
    }

    private protected override void UpdateUnitRotate()
    {
        if (_boss != null)
            _boss.ctrl!.setRotation(_force_rotation, _unit_rotation_speed);
    }

    private protected override bool UpdateUnitMove()
    {
        var distance = Vector3.Distance(_boss!.GetPos(), _force_cur_pos);
        if (_boss.IsDead || distance < ArrivedDistance)
            return true;

        // It hurries after its army, and slows down on the last steps.
        _boss.ctrl!.updateMoveSpeed(distance > NearDistance
            ? 1.5f * distance + _force_move_speed
            : Math.Max(_force_move_speed / 10, _force_move_speed - 5 * _force_move_speed * distance));
        _boss.ctrl.goToPosition(_force_cur_pos, null, null);
        return false;
    }

    private protected override bool UpdateShadowDepth() => _boss!.SetShadowDepth();

    private protected override void UpdateHide()
    {
        if (_needs_look)
            ShowLook();
        if (!_boss!.IsDead || keepCorpse || _hide_time == 0 || Now <= _hide_time)
            return;

        _hide_time = 0;
        ShowFigure();
    }

    private void Die()
    {
        _hide_time = Now + CorpseTime;
        _boss!.ctrl!.stopMove();
        _boss.IsDead = true;
        Play("die");
    }

    private void Revive()
    {
        _boss!.IsDead = false;
        _hide_time = 0;
        ShowFigure();

        // A death that hasn't begun yet is called off.
        _boss.playAnimationByName("stand", direct: !_boss.IsDying, null);
        _boss.SetPos(_force_cur_pos);
        _boss.ctrl!.setRotation(_force_rotation, 0);
    }

    private void Play(string name) => _boss!.playAnimationByName(name, false, null);

    private void ShowLook()
    {
        _needs_look = !CharaSLGAniDataMgr.instance.loadcomplete;
        if (!_needs_look)
            _boss!.setRenderInfo(_model_id, _tex_id, _ext_id, true);
    }

    private void ShowFigure() => _boss!.SceneObject.SetActive(_is_visible && (!_boss.IsDead || _hide_time > 0));
}
