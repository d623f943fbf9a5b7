namespace Platform;

/// <summary>Base of the controls: shows whether it can be used, is pointed at, pressed or selected.</summary>
public partial class Selectable : UIComponent, IPointerEnterHandler, IPointerExitHandler, IPointerDownHandler,
    IPointerUpHandler, ISelectHandler, IDeselectHandler, IMoveHandler
{
    private bool _isPointerInside;
    private bool _isPressed;

    /// <summary>Whether the control can be used.</summary>
    [Saved]
    public bool Interactable
    {
        get;
        set
        {
            if (TrySet(ref field, value))
                ShowState(atOnce: false);
        }
    }
        = true;

    public bool IsSelected { get; private set; }

    protected bool IsPressed => _isPressed;

    /// <summary>Whether the control and the groups around it allow its use.</summary>
    public virtual bool IsInteractable()
    {
        if (!Interactable)
            return false;

        for (Transform? place = Transform; place != null; place = place.Parent)
        {
            if (place.SceneObject.GetComponent<CanvasGroup>() is not { IsRunning: true } group)
                continue;
            if (!group.Interactable)
                return false;
            if (group.IgnoreParentGroups)
                return true;
        }

        return true;
    }

    /// <summary>Called when a group around the control allows its use or ends it.</summary>
    internal void OnGroupChanged() => ShowState(atOnce: false);

    /// <summary>Tells of a new value, also before the control was first shown. A template is only being filled.</summary>
    protected void Tell<T>(ListenerList<T>? listeners, T value)
    {
        if (!SceneObject.IsTemplate)
            listeners?.Invoke(value);
    }

    private protected bool MayDrag(PointerEvent eventData) => IsActive() && IsInteractable() && eventData.Button == 0;

    /// <summary>Lets the keys go to this control.</summary>
    public virtual void Select() => Engine.Current.Ui.Events.Select(SceneObject);

    public virtual void OnPointerEnter(PointerEvent eventData)
    {
        _isPointerInside = true;
        ShowState(atOnce: false);
    }

    public virtual void OnPointerExit(PointerEvent eventData)
    {
        _isPointerInside = false;
        ShowState(atOnce: false);
    }

    public virtual void OnPointerDown(PointerEvent eventData)
    {
        if (eventData.Button != 0)
            return;

        if (IsActive() && IsInteractable())
            Select();
        _isPressed = true;
        ShowState(atOnce: false);
    }

    public virtual void OnPointerUp(PointerEvent eventData)
    {
        if (eventData.Button != 0)
            return;

        _isPressed = false;
        ShowState(atOnce: false);
    }

    public virtual void OnSelect(UiEvent eventData)
    {
        IsSelected = true;
        ShowState(atOnce: false);
    }

    public virtual void OnDeselect(UiEvent eventData)
    {
        IsSelected = false;
        ShowState(atOnce: false);
    }

    protected internal override void OnEnabled() => ShowState(atOnce: true);

    protected internal override void OnDisabled()
    {
        _isPointerInside = _isPressed = IsSelected = false;
        if (Engine.Current.Ui.Events.SelectedObject == SceneObject)
            Engine.Current.Ui.Events.Select(null);
        ShowState(atOnce: true);
    }
}
