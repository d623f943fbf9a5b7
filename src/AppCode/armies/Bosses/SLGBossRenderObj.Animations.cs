namespace GameEngine.CharaSLG;

// The boss's animations.
internal abstract partial class SLGBossRenderObj
{
    private const float MixTime = 0.1f;

    private readonly SLGBossAnimCtrl _animCtrl = new();

    /// <summary>Whether the boss is in a death state that only ends when it stands up.</summary>
    private bool _deadAnimationLock;

    /// <summary>Whether the boss is dead. Stays set when a new model or disabling the object restarts the animator.</summary>
    public bool IsDead { get; set; }

    public bool IsDying => _animCtrl.state == (int)RoleAnimationState.die;

    /// <param name="direct">Whether to start immediately, without a transition.</param>
    /// <param name="endCallback">Receives the boss's state at the end of the animation, or "die" immediately if the boss is dead.</param>
    public void playAnimation(int state, bool direct, Action<int>? endCallback)
    {
        if (_deadAnimationLock && state != (int)RoleAnimationState.stand)
        {
            endCallback?.Invoke((int)RoleAnimationState.die);
            return;
        }

        _deadAnimationLock = SLGBossAnimCtrl.IsDeath(state);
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

    private protected void ShowDeadPose() => _animCtrl.showEnd((int)RoleAnimationState.die);

    private void ClearAnimator() => _animCtrl.clearCtrl();

    /// <returns>Whether the boss now plays an animation that was requested before the model was loaded.</returns>
    private bool SetAnimator(SceneObject model)
    {
        var animator = model.GetComponent<Animator>();
        if (animator != null)
            return _animCtrl.setAnimator(animator);

        var player = model.GetComponent<ClipPlayer>();
        if (player != null)
            SLGBossAnimCtrl.setAnimation(player);
        return false;
    }

    private void OnAnimationCtrlReady()
    {
        if (IsDead || _deadAnimationLock)
            ShowDeadPose();
        else
            setMoveAnimation(_animCtrl.mixValue > 0 ? MOVE_TYPE.RUN : MOVE_TYPE.STAND, MixTime);
    }
}
