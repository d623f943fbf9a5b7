/// <summary>Shows one of several options; a click opens the list of all.</summary>
[LuaVisible]
public partial class DropdownEx : Selectable, IPointerClickHandler, ISubmitHandler, ICancelHandler
{
    private static readonly OptionData s_noOption = new();

    /// <summary>The outermost canvas, which the list stays inside of.</summary>
    public Canvas? rootCanvas;

    /// <summary>What the list looks like: an object with a toggle below it that stands for an option.</summary>
    [Saved]
    public UIRect? template { get; set => Set(ref field, value); }

    [Saved]
    public Text? captionText { get; set => Set(ref field, value); }

    [Saved]
    public Image? captionImage { get; set => Set(ref field, value); }

    /// <summary>The text in the template's toggle that gets the option's text.</summary>
    [Saved]
    public Text? itemText { get; set => Set(ref field, value); }

    /// <summary>The image in the template's toggle that gets the option's sprite.</summary>
    [Saved]
    public Image? itemImage { get; set => Set(ref field, value); }

    [Saved]
    public List<OptionData> options { get; set => Set(ref field, value); } = [];

    /// <summary>The place of the chosen option in the list.</summary>
    [Saved]
    public int value
    {
        get;
        set
        {
            // Until the control was first shown, the options may come after the value.
            if (!_isReady && options.Count == 0)
                field = value;
            if (value == field || options.Count == 0)
                return;

            field = ToOption(value);
            if (_isReady)
                RefreshShownValue();
            Tell(onValueChanged, field);
        }
    }

    [Saved]
    public DropdownEvent onValueChanged { get; set; } = new();

    /// <summary>Each click on the control, whether the list opened or not.</summary>
    [Saved]
    public ListenerList onClick { get; set; } = new();

    /// <summary>The list has closed.</summary>
    [Saved]
    public ListenerList onHide { get; set; } = new();

    public void AddOption(string text)
    {
        options.Add(new OptionData(text));
        RefreshShownValue();
    }

    public void AddOptions(List<OptionData> options)
    {
        this.options.AddRange(options);
        RefreshShownValue();
    }

    public void AddOptions(List<string> options)
    {
        foreach (var text in options)
            this.options.Add(new OptionData(text));
        RefreshShownValue();
    }

    public void AddOptions(List<Sprite> options)
    {
        foreach (var image in options)
            this.options.Add(new OptionData(image));
        RefreshShownValue();
    }

    /// <summary>Takes all options away; the value stays.</summary>
    public void ClearOptions()
    {
        options.Clear();
        RefreshShownValue();
    }

    /// <summary>Shows the chosen option on the control.</summary>
    public void RefreshShownValue()
    {
        var shown = options.Count == 0 ? s_noOption : options[ToOption(value)];
        shown.ShowOn(captionText, captionImage);
    }

    public virtual void OnPointerClick(PointerEvent eventData)
    {
        if (eventData.Button != 0)
            return;

        Show();
        onClick?.Invoke();
    }

    public virtual void OnSubmit(UiEvent eventData) => Show();

    public virtual void OnCancel(UiEvent eventData) => Hide();

    protected override void OnCreated()
    {
        base.OnCreated();
        value = ToOption(value);
        _isReady = true;
        if (template != null)
            template.SceneObject.SetActive(false);
        RefreshShownValue();
    }

    /// <summary>The nearest place that has an option, as far as there are any.</summary>
    private int ToOption(int place) => options.Count == 0 ? place : Math.Clamp(place, 0, options.Count - 1);

    private void Set<T>(ref T field, T value)
    {
        field = value;
        if (_isReady)
            RefreshShownValue();
    }

    /// <summary>Told the place of the chosen option.</summary>
    [LuaVisible]
    public sealed class DropdownEvent : ListenerList<int>;
}
