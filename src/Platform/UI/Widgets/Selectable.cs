namespace Platform;

/// <summary>Base class of controls, whose appearance shows whether they are disabled, highlighted, pressed or selected.</summary>
public partial class Selectable : UIComponent, IPointerEnterHandler, IPointerExitHandler, IPointerDownHandler,
    IPointerUpHandler, ISelectHandler, IDeselectHandler, IMoveHandler
{
    private bool _isPointerInside;
    private bool _isPressed;

    /// <summary>Whether the control itself can be used, regardless of groups.</summary>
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

    /// <summary>Whether the control can be used. Groups above it may prevent that.</summary>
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

    /// <summary>Called when a group above the control may have enabled or disabled it.</summary>
    internal void OnGroupChanged() => ShowState(atOnce: false);

    /// <summary>Notifies listeners of a new value, even before the control was first shown, but not while a template is loaded.</summary>
    protected void Tell<T>(ListenerList<T>? listeners, T value)
    {
        if (!SceneObject.IsTemplate)
            listeners?.Invoke(value);
    }

    private protected bool MayDrag(PointerEvent eventData) => IsActive() && IsInteractable() && eventData.Button == 0;

    /// <summary>Makes this control receive keyboard events.</summary>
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
