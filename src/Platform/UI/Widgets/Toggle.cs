namespace Platform;

public class Toggle : Selectable, IPointerClickHandler, ISubmitHandler
{
    /// <summary>Visible while the control is on, such as a check mark.</summary>
    [Saved]
    public Graphic? Checkmark
    {
        get;
        set
        {
            field = value;
            UpdateCheckmark();
        }
    }

    [Saved]
    public bool IsOn
    {
        get;
        set
        {
            if (field == value)
                return;

            field = value;
            UpdateCheckmark();
            Notify(OnValueChanged, value);
        }
    }

    [Saved]
    public ListenerList<bool> OnValueChanged { get; set; } = new();

    public virtual void OnPointerClick(PointerEvent eventData)
    {
        if (eventData.Button == 0)
            Switch();
    }

    public virtual void OnSubmit(UIEvent eventData) => Switch();

    protected internal override void OnEnabled()
    {
        base.OnEnabled();
        UpdateCheckmark();
    }

    private void Switch()
    {
        if (IsActive() && IsInteractable())
            IsOn = !IsOn;
    }

    private void UpdateCheckmark()
    {
        if (Checkmark != null)
            Checkmark.Tint = IsOn ? Color.White : Color.Clear;
    }
}
