using GameEngine.SceneNS;

namespace GameEngine.CharaSLG;

// How the army interacts with the fog of war.
public abstract partial class CharaSLGForce
{
    private FOW_BINDTYPE _fogRole;
    private Revealer? _revealer;
    private float _innerSight = 10;
    private float _outerSight = 15;
    private bool _isRevealing = true;

    public void SetFOWType(FOW_BINDTYPE bind_type)
    {
        _fogRole = bind_type;
        if (bind_type != FOW_BINDTYPE.Viewer)
        {
            if (_revealer != null)
                FOWManager.instance.DeleteRevealer(_revealer);
            _revealer = null;
        }
        else if (_revealer == null)
        {
            _revealer = FOWManager.instance.CreateRevealer();
            _revealer.los = FOW_LOSChecks.EveryUpdate;
        }
    }

    /// <summary>Sets the radius that the army sees fully (x), and the radius beyond which it sees nothing (y), in world units.</summary>
    public void SetFOWViewrRange(float x, float y) => (_innerSight, _outerSight) = (x, y);

    public void SetFOWActiveState(bool is_active) => _isRevealing = is_active;

    /// <summary>Updates the army's visibility, or the area that it reveals.</summary>
    public void lateUpdate(float elapsedTime)
    {
        if (gameObject == null || !FOWManager.instance.enable_fow)
            return;

        var position = gameObject.Transform.Position;
        if (_fogRole == FOW_BINDTYPE.Hider)
            SetVisible(FOWManager.instance.IsVisible(position));
        if (_revealer is not { } revealer)
            return;

        revealer.cachedBuffer = null;
        revealer.isActive = _isRevealing;
        if (!_isRevealing)
            return;

        revealer.pos = position;
        (revealer.inner, revealer.outer) = (_innerSight, _outerSight);
    }
}
