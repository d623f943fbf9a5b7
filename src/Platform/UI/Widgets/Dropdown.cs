namespace Platform;

/// <summary>Shows one of several options; a click opens the list of all.</summary>
public partial class Dropdown : Selectable, IPointerClickHandler, ISubmitHandler, ICancelHandler
{
    /// <summary>
    /// What the list looks like: an inactive object below this one. The first toggle in it stands for an option and shows its
    /// text; the toggle's parent grows with the number of options.
    /// </summary>
    [Saved]
    public UIRect? Template { get; set; }

    /// <summary>Shows the chosen option.</summary>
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

    /// <summary>Set the list anew after a change in it.</summary>
    [Saved]
    public List<string> Options
    {
        get;
        set
        {
            field = value;
            FitValue();
            ShowValue();
        }
    }
        = [];

    /// <summary>The place of the chosen option in the list.</summary>
    [Saved]
    public int Value
    {
        get;
        set
        {
            // Until the control was first shown, the options may come after the value.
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
        FitValue();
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

    private void FitValue()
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
