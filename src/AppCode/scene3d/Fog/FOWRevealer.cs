namespace GameEngine.SceneNS;

/// <summary>Clears the fog around its object.</summary>
[LuaVisible]
public sealed class FOWRevealer : Component, ILateStep
{
    /// <summary>In world units. X is the radius that is always revealed, Y the maximum radius.</summary>
    public Vector2 range = new(20, 35);
    public FOW_LOSChecks lineOfSightCheck = FOW_LOSChecks.EveryUpdate;
    public bool isActive = true;

    private Revealer? _revealer;

    /// <summary>
    /// Repeats the line-of-sight check with the current position and range. Only necessary for <see cref="FOW_LOSChecks.OnlyOnce"/>.
    /// </summary>
    public void Rebuild()
    {
        if (_revealer != null)
            (_revealer.pos, _revealer.inner, _revealer.outer, _revealer.cachedBuffer) = (Transform.Position, range.X, range.Y, null);
    }

    void ILateStep.LateStep(in FrameTime time)
    {
        if (_revealer is not { } revealer)
            return;

        if (!isActive || lineOfSightCheck != FOW_LOSChecks.OnlyOnce)
            revealer.cachedBuffer = null;
        if (isActive)
        {
            revealer.pos = Transform.Position;
            (revealer.inner, revealer.outer) = (range.X, range.Y);
            revealer.los = lineOfSightCheck;
        }

        revealer.isActive = isActive;
    }

    protected override void OnCreated() => _revealer = FOWManager.instance.CreateRevealer();

    protected override void OnDisabled()
    {
        if (_revealer != null)
            _revealer.isActive = false;
    }

    protected override void OnDestroyed()
    {
        if (_revealer != null)
            FOWManager.instance.DeleteRevealer(_revealer);
        _revealer = null;
    }
}
