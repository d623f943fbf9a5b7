namespace Platform;

/// <summary>Base class of controls, whose appearance shows whether they are disabled, highlighted, pressed or selected.</summary>
public class Selectable : UIComponent, IPointerEnterHandler, IPointerExitHandler, IPointerDownHandler,
    IPointerUpHandler, ISelectHandler, IDeselectHandler, IMoveHandler, IStep
{
    private bool _isPointerInside;
    private bool _isPressed;
    private SelectableState _state;
    private Color _startTint;
    private Color _targetTint;
    private float _tintSecondsLeft;

    /// <summary>Whether the control can be used, as long as no <see cref="CanvasGroup"/> disables it.</summary>
    [Saved]
    public bool Interactable
    {
        get;
        set
        {
            if (TrySetField(ref field, value))
                ShowState(immediately: false);
        }
    }
        = true;

    public bool IsSelected { get; private set; }

    /// <summary>The graphic that shows the state; null for the one on the same object.</summary>
    [Saved]
    public Graphic? TargetGraphic
    {
        get;
        set
        {
            if (field == value)
                return;

            ClearStateAppearance();
            field = value;
            ShowState(immediately: true);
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

            ClearStateAppearance();
            field = value;
            ShowState(immediately: true);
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
            ShowState(immediately: true);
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
            ShowState(immediately: true);
        }
    }
        = new();

    [Saved]
    public Navigation Navigation { get; set; } = new();

    private Graphic? EffectiveTargetGraphic => TargetGraphic != null ? TargetGraphic : GetComponent<Graphic>();

    /// <summary>Whether the control can be used. A <see cref="CanvasGroup"/> on it or a parent may prevent that.</summary>
    public virtual bool IsInteractable()
    {
        if (!Interactable)
            return false;

        for (Transform? transform = Transform; transform != null; transform = transform.Parent)
        {
            if (transform.SceneObject.GetComponent<CanvasGroup>() is not { IsRunning: true } group)
                continue;
            if (!group.Interactable)
                return false;
            if (group.IgnoreParentGroups)
                return true;
        }

        return true;
    }

    /// <summary>Makes this control receive keyboard events.</summary>
    public virtual void Select() => Engine.Current.UI.Events.Select(SceneObject);

    public virtual void OnPointerEnter(PointerEvent eventData)
    {
        _isPointerInside = true;
        ShowState(immediately: false);
    }

    public virtual void OnPointerExit(PointerEvent eventData)
    {
        _isPointerInside = false;
        ShowState(immediately: false);
    }

    public virtual void OnPointerDown(PointerEvent eventData)
    {
        if (eventData.Button != 0)
            return;

        if (IsActive() && IsInteractable())
            Select();
        _isPressed = true;
        ShowState(immediately: false);
    }

    public virtual void OnPointerUp(PointerEvent eventData)
    {
        if (eventData.Button != 0)
            return;

        _isPressed = false;
        ShowState(immediately: false);
    }

    public virtual void OnSelect(UIEvent eventData)
    {
        IsSelected = true;
        ShowState(immediately: false);
    }

    public virtual void OnDeselect(UIEvent eventData)
    {
        IsSelected = false;
        ShowState(immediately: false);
    }

    public virtual void OnMove(MoveEvent eventData)
    {
        var next = Navigation.mode == NavigationMode.None ? null : FindNext(eventData.Direction);
        if (next != null && next.IsActive())
            next.Select();
    }

    void IStep.Step(in FrameTime time)
    {
        if (_tintSecondsLeft > 0)
            StepTint(time.UnscaledDeltaTime);
        StepControl(time);
    }

    /// <summary>Called when a <see cref="CanvasGroup"/> may have enabled or disabled the control.</summary>
    internal void OnGroupChanged() => ShowState(immediately: false);

    protected internal override void OnEnabled() => ShowState(immediately: true);

    protected internal override void OnDisabled()
    {
        _isPointerInside = _isPressed = IsSelected = false;
        if (Engine.Current.UI.Events.SelectedObject == SceneObject)
            Engine.Current.UI.Events.Select(null);
        ShowState(immediately: true);
    }

    /// <summary>
    /// Called once per frame. Override this instead of implementing <see cref="IStep"/> again, which would stop the color fades.
    /// </summary>
    protected virtual void StepControl(in FrameTime time)
    {
    }

    /// <summary>Changes the appearance to that of a state.</summary>
    protected virtual void ShowState(SelectableState state, bool immediately)
    {
        var graphic = EffectiveTargetGraphic;
        if (graphic == null)
            return;

        if (Transition == SelectableTransition.ColorTint)
        {
            _startTint = graphic.Tint;
            _targetTint = Colors.GetColor(state);
            _tintSecondsLeft = immediately ? 0 : Colors.fadeSeconds;
            if (_tintSecondsLeft <= 0)
                graphic.Tint = _targetTint;
        }
        else if (Transition == SelectableTransition.SpriteSwap && graphic is Image image)
        {
            image.OverrideSprite = Sprites.GetSprite(state);
        }
    }

    protected Selectable? FindNext(MoveDirection direction) => direction switch
    {
        MoveDirection.Left => Navigation.left,
        MoveDirection.Up => Navigation.up,
        MoveDirection.Right => Navigation.right,
        MoveDirection.Down => Navigation.down,
        _ => null,
    };

    /// <summary>Notifies listeners of a new value, except while the control is loaded or copied.</summary>
    protected void Notify<T>(ListenerList<T>? listeners, T value)
    {
        if (!SceneObject.IsTemplate)
            listeners?.Invoke(value);
    }

    private protected bool CanDrag(PointerEvent eventData) => IsActive() && IsInteractable() && eventData.Button == 0;

    private void ShowState(bool immediately)
    {
        if (!IsCreated)
            return;

        var state = !IsInteractable() ? SelectableState.Disabled
            : _isPressed ? SelectableState.Pressed
            : _isPointerInside ? SelectableState.Highlighted
            : IsSelected ? SelectableState.Selected
            : SelectableState.Normal;
        if (state == _state && !immediately)
            return;

        _state = state;
        ShowState(state, immediately);
    }

    /// <summary>Removes the appearance that the current transition has set.</summary>
    private void ClearStateAppearance()
    {
        _tintSecondsLeft = 0;
        if (!IsCreated || EffectiveTargetGraphic is not Graphic graphic)
            return;

        if (Transition == SelectableTransition.ColorTint)
            graphic.Tint = Color.White;
        else if (Transition == SelectableTransition.SpriteSwap && graphic is Image image)
            image.OverrideSprite = null;
    }

    private void StepTint(float deltaTime)
    {
        _tintSecondsLeft -= deltaTime;
        var graphic = EffectiveTargetGraphic;
        if (graphic != null)
            graphic.Tint = Color.Lerp(_targetTint, _startTint, _tintSecondsLeft / Math.Max(Colors.fadeSeconds, 0.001f));
    }
}

/// <summary>How a control shows its state.</summary>
public enum SelectableTransition
{
    None,
    ColorTint,
    SpriteSwap,
}
