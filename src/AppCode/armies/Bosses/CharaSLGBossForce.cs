namespace GameEngine.CharaSLG;

/// <summary>A boss: an army with a single large unit.</summary>
public sealed class CharaSLGBossForce : CharaSLGForce
{
    private const float CorpseLifetime = 2;
    private const float ArrivalDistance = 0.01f;
    private const float SlowingDistance = 0.3f;

    private CharaSLGBoss? _boss;

    /// <summary>The strength from 0 to 1; -1 until it is set.</summary>
    private float _percent = -1;

    /// <summary>The game time when the dead boss disappears; 0 if it is alive or has disappeared.</summary>
    private float _hideTime;

    /// <summary>Whether the model can't be loaded yet, because the list of textures and meshes is still loading.</summary>
    private bool _needsModel;

    private static float Now => Engine.Current.Clock.Time;

    private ulong UnitUid => (ulong)GetUnitUid(0);

    public override void SetScale(float scale)
    {
        _scale = scale;
        _boss!.scale = scale;
    }

    public override void setPercent(float percent, bool play_die_ani) => setPercentDieFly(percent, play_die_ani, 2, 5);

    /// <summary>Sets the boss's strength. At 0 it dies, above 0 it revives.</summary>
    public override void setPercentDieFly(float percent, bool play_die_ani, float min_dist, float max_dist)
    {
        percent = Math.Max(percent, 0);
        if (percent == _percent)
            return;

        _percent = percent;
        if (percent == 0)
            Die();
        else if (_boss!.IsDead)
            Revive();
    }

    public override void SetVisible(bool flag)
    {
        if (flag == _isVisible)
            return;

        // While it was hidden, the boss didn't follow its army.
        if (flag && !_boss!.IsDead)
            setUnitPos(true, true);
        _isVisible = flag;
        UpdateVisibility();
    }

    public override void showBroken(bool flag, string effect_name) => _boss!.showBroken(flag, effect_name);

    public override void changeModel(int model_id) => changeModelAndTex(model_id, _textureId);

    public override void changeTexID(int tex_id) => changeModelAndTex(_modelId, tex_id);

    /// <summary>Changes the model and texture, and resets the mesh to the default.</summary>
    public override void changeModelAndTex(int model_id, int tex_id)
    {
        if (!_needsModel && tex_id > CharaSLGAniDataMgr.instance.GetModelTexCnt(model_id))
            tex_id = 0;
        if (model_id == _modelId && tex_id == _textureId)
            return;

        (_modelId, _textureId, _extId) = (model_id, tex_id, 0);
        LoadModel();
    }

    public override void changeExtID(int ext_id)
    {
        if (!_needsModel && ext_id >= CharaSLGAniDataMgr.instance.GetModelMeshCnt(_modelId))
            ext_id = 0;
        if (ext_id == _extId)
            return;

        _extId = ext_id;
        LoadModel();
    }

    public override void setUnitPos(bool force_pos, bool setAni)
    {
        _boss!.SetPos(_position);
        StopWithArmy();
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

    private protected override void CreateUnits(bool playIdleAni, bool isBigMap, bool useInstancing)
    {
        _boss = CharaSLGBossMgr.Instance.AddUnit(UnitUid, _parent, _layerName);
        LoadModel();
    }

    private protected override void DisposeUnits()
    {
        if (_boss != null)
            CharaSLGBossMgr.Instance.RemoveUnit(UnitUid);
    }

    private protected override void UpdateUnitRotate()
    {
        if (_boss != null)
            _boss.ctrl!.setRotation(_rotation, _unitRotationSpeed);
    }

    private protected override bool UpdateUnitMove()
    {
        var distance = Vector3.Distance(_boss!.GetPos(), _position);
        if (_boss.IsDead || distance < ArrivalDistance)
        {
            StopWithArmy();
            return true;
        }

        // The boss runs faster the farther it is from the army's position, and slows down just before it arrives.
        _boss.ctrl!.updateMoveSpeed(distance > SlowingDistance
            ? 1.5f * distance + FollowSpeed
            : Math.Max(FollowSpeed / 10, FollowSpeed - 5 * FollowSpeed * distance));
        _boss.ctrl.goToPosition(_position, null, null);
        return false;
    }

    private protected override bool UpdateShadowDepth() => _boss!.SetShadowDepth();

    private protected override void UpdateHide()
    {
        if (_needsModel)
            LoadModel();
        if (!_boss!.IsDead || keepCorpse || _hideTime == 0 || Now <= _hideTime)
            return;

        _hideTime = 0;
        UpdateVisibility();
    }

    /// <summary>Stops the boss once its army has stopped. Otherwise the boss would continue to its previous destination.</summary>
    private void StopWithArmy()
    {
        if (!GetIsMoving() && _boss!.ctrl!.isMoveing())
            _boss.ctrl.stopMove();
    }

    private void Die()
    {
        _hideTime = Now + CorpseLifetime;
        _boss!.ctrl!.stopMove();
        _boss.IsDead = true;
        Play("die");
    }

    private void Revive()
    {
        _boss!.IsDead = false;
        _hideTime = 0;
        UpdateVisibility();

        // If the death clip hasn't started yet, start "stand" without a transition so that the death clip is skipped.
        _boss.playAnimationByName("stand", direct: !_boss.IsDying, null);
        _boss.SetPos(_position);
        _boss.ctrl!.setRotation(_rotation, 0);
    }

    private void Play(string name) => _boss!.playAnimationByName(name, false, null);

    private void LoadModel()
    {
        _needsModel = !CharaSLGAniDataMgr.instance.loadcomplete;
        if (!_needsModel)
            _boss!.setRenderInfo(_modelId, _textureId, _extId, true);
    }

    private void UpdateVisibility() => _boss!.SceneObject.SetActive(_isVisible && (!_boss.IsDead || _hideTime > 0));
}
