namespace Platform;

public partial class Selectable : IStep
{
    private SelectableState _state;
    private Color _tintFrom;
    private Color _tintTo;
    private float _tintLeft;

    /// <summary>The graphic that shows the state; null for the one on the same object.</summary>
    [Saved]
    public Graphic? TargetGraphic
    {
        get;
        set
        {
            field = value;
            ShowState(atOnce: true);
        }
    }

    [Saved]
    public SelectableTransition Transition
    {
        get;
        set
        {
            if (field == value)
                return;

            ClearState();
            field = value;
            ShowState(atOnce: true);
        }
    }
        = SelectableTransition.ColorTint;

    /// <summary>Set this property again after changing one of the colors.</summary>
    [Saved]
    public StateColors Colors
    {
        get;
        set
        {
            field = value;
            ShowState(atOnce: true);
        }
    }
        = new();

    /// <summary>Set this property again after changing one of the sprites.</summary>
    [Saved]
    public StateSprites Sprites
    {
        get;
        set
        {
            field = value;
            ShowState(atOnce: true);
        }
    }
        = new();

    private Graphic? StateGraphic => TargetGraphic != null ? TargetGraphic : GetComponent<Graphic>();

    void IStep.Step(in FrameTime time)
    {
        if (_tintLeft > 0)
            StepTint(time.UnscaledDelta);
        StepControl(time);
    }

    /// <summary>
    /// Called once per frame. Derived classes override it instead of implementing <see cref="IStep"/>, which would replace the step above.
    /// </summary>
    protected virtual void StepControl(in FrameTime time)
    {
    }

    /// <summary>Changes the appearance to that of a state.</summary>
    protected virtual void ShowState(SelectableState state, bool atOnce)
    {
        var graphic = StateGraphic;
        if (graphic == null)
            return;

        if (Transition == SelectableTransition.ColorTint)
        {
            _tintFrom = graphic.Tint;
            _tintTo = Colors.Of(state);
            _tintLeft = atOnce ? 0 : Colors.fadeSeconds;
            if (_tintLeft <= 0)
                graphic.Tint = _tintTo;
        }
        else if (Transition == SelectableTransition.SpriteSwap && graphic is Image image)
        {
            image.OverrideSprite = Sprites.Of(state);
        }
    }

    private void ShowState(bool atOnce)
    {
        if (!IsCreated)
            return;

        var state = !IsInteractable() ? SelectableState.Disabled
            : _isPressed ? SelectableState.Pressed
            : _isPointerInside ? SelectableState.Highlighted
            : IsSelected ? SelectableState.Selected
            : SelectableState.Normal;
        if (state == _state && !atOnce)
            return;

        _state = state;
        ShowState(state, atOnce);
    }

    /// <summary>Removes the appearance that the current transition has set.</summary>
    private void ClearState()
    {
        _tintLeft = 0;
        if (!IsCreated || StateGraphic is not Graphic graphic)
            return;

        if (Transition == SelectableTransition.ColorTint)
            graphic.Tint = Color.White;
        else if (Transition == SelectableTransition.SpriteSwap && graphic is Image image)
            image.OverrideSprite = null;
    }

    private void StepTint(float delta)
    {
        _tintLeft -= delta;
        var graphic = StateGraphic;
        if (graphic != null)
            graphic.Tint = Color.Lerp(_tintTo, _tintFrom, _tintLeft / Math.Max(Colors.fadeSeconds, 0.001f));
    }
}
