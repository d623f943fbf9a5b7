using GameEngine.ResNS;
using GameEngine.Utils;

namespace GameEngine.CharaSLG;

// The boss's animations, weapon and blob shadow.
internal abstract partial class SLGBossRenderObj
{
    private const float AnimationBlendTime = 0.1f;

    private readonly SLGBossAnimCtrl _animCtrl = new();

    /// <summary>Whether the boss is in a death state that only ends when it stands up.</summary>
    private bool _isInDeathState;

    private LoadGoItem? _weaponLoader;
    private int _weaponId;
    private readonly BlobShadow _shadow = new(scaleOffset: false);
    private bool _showShadow = true;

    /// <summary>Whether the boss is dead. Remains true when a new model or disabling the object restarts the animator.</summary>
    public bool IsDead { get; set; }

    public bool IsDying => _animCtrl.state == (int)RoleAnimationState.die;

    public bool showShadow
    {
        get => _showShadow;
        set
        {
            _showShadow = value;
            UpdateShadowVisibility();
        }
    }

    /// <param name="direct">Whether to start immediately, without a transition.</param>
    /// <param name="endCallback">
    /// Receives the boss's state when the animation ends, or "die" immediately if the boss is in a death state.
    /// </param>
    public void playAnimation(int state, bool direct, Action<int>? endCallback)
    {
        if (_isInDeathState && state != (int)RoleAnimationState.stand)
        {
            endCallback?.Invoke((int)RoleAnimationState.die);
            return;
        }

        _isInDeathState = SLGBossAnimCtrl.IsDeathState(state);
        _animCtrl.playAnimation(state, direct, endCallback);
    }

    public void playAnimationByName(string name, bool direct, Action<int>? endCallback) =>
        playAnimation(SLGBossAnimCtrl.GetAnimationStateIdx(name), direct, endCallback);

    /// <summary>Switches to the idle or running animation.</summary>
    /// <param name="mixTime">The duration of the transition, in seconds.</param>
    public void setMoveAnimation(MOVE_TYPE type, float mixTime)
    {
        playAnimation((int)RoleAnimationState.stand, false, null);
        _animCtrl.setMixValue(type == MOVE_TYPE.RUN ? 1 : 0, mixTime);
    }

    public void setAnimSpeed(float speed) => _animCtrl.setAnimSpeed(speed);

    public bool isStand() => _animCtrl.isStand();

    /// <summary>Replaces the boss's idle clip.</summary>
    public void setDefaultAnimationByName(string name) => _animCtrl.setDefaultAnimByName(name);

    public void resetDefaultAnim() => _animCtrl.resetDefaultAnim();

    /// <summary>Equips a weapon as soon as the model is loaded. 0 removes the weapon.</summary>
    public void EquipWeapon(int weapon_id)
    {
        _weaponId = weapon_id;
        if (!_isModelLoaded)
            return;

        RemoveWeapon();
        if (weapon_id == 0)
            return;

        var hand = _model!.GetWeaponBindPoint();
        if (hand == null)
        {
            GameLogger.Error("没有武器绑定点:{0}", _renderInfo!.model_id);
            return;
        }

        _weaponLoader = new LoadGoItem(
            $"Model/Weapon/{weapon_id}/mo{weapon_id}.assetbundle", weapon => AttachWeapon((SceneObject)weapon!, hand),
            () => GameLogger.Error("加载武器失败:" + weapon_id), null);
        _weaponLoader.StartLoad(false);
    }

    public void RefrashShadow()
    {
        removeShadow();
        CreateShadow();
    }

    public void removeShadow() => _shadow.Remove();

    /// <summary>Hides the shadow unless the boss is opaque, since the shadow can't fade.</summary>
    public void setShadowAlpha(float alpha)
    {
        if (_showShadow)
            _shadow.IsShown = alpha >= 1;
    }

    private protected void ShowDeadPose() => _animCtrl.JumpToStateEnd((int)RoleAnimationState.die);

    private void ClearAnimator() => _animCtrl.clearCtrl();

    /// <returns>Whether the boss now plays an animation that was requested before the model was loaded.</returns>
    private bool SetAnimator(SceneObject model)
    {
        var animator = model.GetComponent<Animator>();
        if (animator != null)
            return _animCtrl.setAnimator(animator);

        var player = model.GetComponent<AnimationPlayer>();
        if (player != null)
            SLGBossAnimCtrl.setAnimation(player);
        return false;
    }

    private void OnAnimationCtrlReady()
    {
        if (IsDead || _isInDeathState)
            ShowDeadPose();
        else
            setMoveAnimation(_animCtrl.mixValue > 0 ? MOVE_TYPE.RUN : MOVE_TYPE.STAND, AnimationBlendTime);
    }

    private static void AttachWeapon(SceneObject weapon, Transform hand)
    {
        GameObjectExtensions.SetLayerRecursively(weapon, hand.SceneObject.Layer);
        weapon.Transform.SetParent(hand, false);
        weapon.Transform.LocalPosition = Vector3.Zero;
        weapon.Transform.LocalRotation = Quaternion.Identity;
        weapon.Transform.LocalScale = Vector3.One;
    }

    private void RemoveWeapon()
    {
        _weaponLoader?.Dispose();
        _weaponLoader = null;
    }

    private void CreateShadow()
    {
        if (_renderInfo == null || isDispose)
            return;

        _shadow.Create(Transform, _renderInfo.model_id);
        UpdateShadowVisibility();
    }

    private void UpdateShadowVisibility() => _shadow.IsShown = _isModelVisible && _showShadow;
}
