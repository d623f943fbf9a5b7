namespace GameEngine.CharaSLG;

// What the boss does.
internal abstract partial class SLGBossRenderObj
{
    private const float MixTime = 0.1f;

    private readonly SLGBossAnimCtrl _animCtrl = new();

    /// <summary>Whether it is dead in a way that only standing up ends.</summary>
    private bool _deadAnimationLock;

    /// <summary>Whether it lies dead, also with another model and after a sleep, when its animator begins anew.</summary>
    public bool IsDead { get; set; }

    public bool IsDying => _animCtrl.state == (int)RoleAnimationState.die;

    /// <param name="direct">Whether it begins at once, without a transition.</param>
    /// <param name="endCallback">Hears what the boss does at the end, or at once that it is dead.</param>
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

    /// <summary>Stands or runs from now on.</summary>
    /// <param name="mixTime">Seconds until it does.</param>
    public void setMoveAnimation(MOVE_TYPE type, float mixTime)
    {
        playAnimation((int)RoleAnimationState.stand, false, null);
        _animCtrl.setMixValue(type == MOVE_TYPE.RUN ? 1 : 0, mixTime);
    }

    public void setAnimSpeed(float speed) => _animCtrl.setAnimSpeed(speed);

    public bool isStand() => _animCtrl.isStand();

    /// <summary>Lets another clip take the place of standing.</summary>
    public void setDefaultAnimationByName(string name) => _animCtrl.setDefaultAnimByName(name);

    public void resetDefaultAnim() => _animCtrl.resetDefaultAnim();

    private protected void LieDead() => _animCtrl.showEnd((int)RoleAnimationState.die);

    private void ClearAnimator() => _animCtrl.clearCtrl();

    /// <returns>Whether it does what was asked for before the model came.</returns>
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
            LieDead();
        else
            setMoveAnimation(_animCtrl.mixValue > 0 ? MOVE_TYPE.RUN : MOVE_TYPE.STAND, MixTime);
    }
}
