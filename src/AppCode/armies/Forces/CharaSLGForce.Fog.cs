using GameEngine.SceneNS;

namespace GameEngine.CharaSLG;

/// <summary>What the army has to do with the fog of war.</summary>
public abstract partial class CharaSLGForce
{
    private FOW_BINDTYPE _fow_bind_type;
    private Revealer? _fow_revealer;
    private float _fow_range_x = 10;
    private float _fow_range_y = 15;
    private bool _fow_active = true;

    public void SetFOWType(FOW_BINDTYPE bind_type)
    {
        _fow_bind_type = bind_type;
        if (bind_type != FOW_BINDTYPE.Viewer)
        {
            if (_fow_revealer != null)
                FOWManager.instance.DeleteRevealer(_fow_revealer);
            _fow_revealer = null;
        }
        else if (_fow_revealer == null)
        {
            _fow_revealer = FOWManager.instance.CreateRevealer();
            _fow_revealer.los = FOW_LOSChecks.EveryUpdate;
        }
    }

    /// <summary>How far it sees: all is clear to the first distance, nothing from the second on.</summary>
    public void SetFOWViewrRange(float x, float y) => (_fow_range_x, _fow_range_y) = (x, y);

    public void SetFOWActiveState(bool is_active) => _fow_active = is_active;

    /// <summary>The fog's step.</summary>
    public void lateUpdate(float elapsedTime)
    {
        if (gameObject == null || !FOWManager.instance.enable_fow)
            return;

        var place = gameObject.Transform.Position;
        if (_fow_bind_type == FOW_BINDTYPE.Hider)
            SetVisible(FOWManager.instance.IsVisible(place));
        if (_fow_revealer is not { } revealer)
            return;

        revealer.cachedBuffer = null;
        revealer.isActive = _fow_active;
        if (!_fow_active)
            return;

        revealer.pos = place;
        (revealer.inner, revealer.outer) = (_fow_range_x, _fow_range_y);
    }
}
