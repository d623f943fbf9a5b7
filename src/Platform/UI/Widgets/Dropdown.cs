namespace Platform;

/// <summary>Displays one of several options. A click opens the list of all options.</summary>
public partial class Dropdown : Selectable, IPointerClickHandler, ISubmitHandler, ICancelHandler
{
    /// <summary>
    /// The list's template: an inactive object below this one. Its first toggle is copied for each option, and the toggle's parent grows
    /// with the number of options.
    /// </summary>
    [Saved]
    public UIRect? Template { get; set; }

    /// <summary>Displays the selected option.</summary>
    [Saved]
    public Text? Caption
    {
        get;
        set
        {
            field = value;
            ShowValue();
        }
    }

    /// <summary>Set this property again after changing the list.</summary>
    [Saved]
    public List<string> Options
    {
        get;
        set
        {
            field = value;
            ClampValue();
            ShowValue();
        }
    }
        = [];

    /// <summary>Index of the selected option.</summary>
    [Saved]
    public int Value
    {
        get;
        set
        {
            // Not clamped until the control is created, since the options may be set after the value.
            var allowed = IsCreated ? Math.Clamp(value, 0, Math.Max(Options.Count - 1, 0)) : value;
            if (field == allowed)
                return;

            field = allowed;
            ShowValue();
            Tell(OnValueChanged, allowed);
        }
    }

    [Saved]
    public ListenerList<int> OnValueChanged { get; set; } = new();

    public virtual void OnPointerClick(PointerEvent eventData)
    {
        if (eventData.Button == 0)
            Show();
    }

    public virtual void OnSubmit(UiEvent eventData) => Show();

    public virtual void OnCancel(UiEvent eventData) => Hide();

    protected internal override void OnCreated()
    {
        base.OnCreated();
        ClampValue();
    }

    protected internal override void OnEnabled()
    {
        base.OnEnabled();
        ShowValue();
    }

    protected internal override void OnDisabled()
    {
        Hide();
        base.OnDisabled();
    }

    private void ClampValue()
    {
        if (IsCreated && Options.Count > 0)
            Value = Math.Clamp(Value, 0, Options.Count - 1);
    }

    private void ShowValue()
    {
        if (IsCreated && Caption != null)
            Caption.Content = (uint)Value < (uint)Options.Count ? Options[Value] : "";
    }
}
