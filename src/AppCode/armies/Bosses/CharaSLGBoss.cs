namespace GameEngine.CharaSLG;

/// <summary>A boss on the map, which walks and turns.</summary>
internal sealed class CharaSLGBoss : SLGBossRenderObj
{
    private bool _wasDisabled;

    /// <summary>Null before <see cref="initCtrl"/>.</summary>
    public SLGBossLogicCtrl? ctrl { get; private set; }

    public ulong uni_id { get; set; }

    public void initCtrl() => ctrl = new SLGBossLogicCtrl(this);

    public override void update(float elapsedTime)
    {
        if (IsDestroyed || !SceneObject.ActiveInHierarchy)
            return;

        if (_wasDisabled && IsDead)
            ShowDeadPose();
        _wasDisabled = false;
        base.update(elapsedTime);
        ctrl!.update(elapsedTime);
    }

    public void dispose()
    {
        if (isDispose)
            return;

        isDispose = true;
        ReleaseVisuals();
        if (!IsDestroyed)
            SceneObject.Destroy();
    }

    // Enabling the object restarts the animator, but only after this call. So update() restores the pose of a dead boss.
    protected override void OnEnabled()
    {
        _wasDisabled = true;
        if (ctrl != null && !IsDead)
            setMoveAnimation(ctrl.isMoveing() ? MOVE_TYPE.RUN : MOVE_TYPE.STAND, 0);
    }

    protected override void OnDestroyed() => dispose();
}
