namespace GameEngine.CharaSLG;

/// <summary>A boss on the map: a figure that walks and turns.</summary>
internal sealed class CharaSLGBoss : SLGBossRenderObj
{
    private bool _hasSlept;

    /// <summary>None until the figure is made.</summary>
    public SLGBossLogicCtrl? ctrl { get; private set; }

    public ulong uni_id { get; set; }

    public void initCtrl() => ctrl = new SLGBossLogicCtrl(this);

    public override void update(float elapsedTime)
    {
        if (IsDestroyed || !SceneObject.ActiveInHierarchy)
            return;

        if (_hasSlept && IsDead)
            LieDead();
        _hasSlept = false;
        base.update(elapsedTime);
        ctrl!.update(elapsedTime);
    }

    /// <summary>Ends the figure.</summary>
    public void dispose()
    {
        if (isDispose)
            return;

        isDispose = true;
        ReleaseLook();
        if (!IsDestroyed)
            SceneObject.Destroy();
    }

    // An animator that has slept begins anew, but only after this.
    protected override void OnEnabled()
    {
        _hasSlept = true;
        if (ctrl != null && !IsDead)
            setMoveAnimation(ctrl.isMoveing() ? MOVE_TYPE.RUN : MOVE_TYPE.STAND, 0);
    }

    protected override void OnDestroyed() => dispose();
}
