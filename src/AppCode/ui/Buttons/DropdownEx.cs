/// <summary>A dropdown: shows the selected option, and a list of all options when clicked.</summary>
[LuaVisible]
public partial class DropdownEx : Selectable, IPointerClickHandler, ISubmitHandler, ICancelHandler
{
    /// <summary>The click blocker behind the list gets this order minus 1.</summary>
    private const int ListSortingOrder = 3000;

    private static readonly OptionData s_emptyOption = new();

    /// <summary>The canvas of the whole screen. The list stays within its bounds, and can't be opened without it.</summary>
    public Canvas? rootCanvas;

    private bool _isInitialized;
    private bool _hasValidTemplate;

    /// <summary>Template of the list. It needs a child with a toggle, which is the template of the rows.</summary>
    [Saved]
    public UIRect? template { get; set => SetAndRefresh(ref field, value); }

    [Saved]
    public Text? captionText { get; set => SetAndRefresh(ref field, value); }

    [Saved]
    public Image? captionImage { get; set => SetAndRefresh(ref field, value); }

    /// <summary>The text in the template's toggle that shows an option's text.</summary>
    [Saved]
    public Text? itemText { get; set => SetAndRefresh(ref field, value); }

    /// <summary>The image in the template's toggle that shows an option's sprite.</summary>
    [Saved]
    public Image? itemImage { get; set => SetAndRefresh(ref field, value); }

    [Saved]
    public List<OptionData> options { get; set => SetAndRefresh(ref field, value); } = [];

    /// <summary>Index of the selected option.</summary>
    [Saved]
    public int value
    {
        get;
        set
        {
            // While the component is being loaded, the value may be set before the options.
            if (!_isInitialized && options.Count == 0)
                field = value;
            if (value == field || options.Count == 0)
                return;

            field = ClampOptionIndex(value);
            if (_isInitialized)
                RefreshShownValue();
            Notify(onValueChanged, field);
        }
    }

    [Saved]
    public DropdownEvent onValueChanged { get; set; } = new();

    /// <summary>Raised by each click on the control, even if the list doesn't open.</summary>
    [Saved]
    public ListenerList onClick { get; set; } = new();

    /// <summary>Raised when the list closes.</summary>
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

    /// <summary>Removes all options without changing the value.</summary>
    public void ClearOptions()
    {
        options.Clear();
        RefreshShownValue();
    }

    /// <summary>Shows the selected option in the caption.</summary>
    public void RefreshShownValue()
    {
        var selected = options.Count == 0 ? s_emptyOption : options[ClampOptionIndex(value)];
        selected.ShowOn(captionText, captionImage);
    }

    public virtual void OnPointerClick(PointerEvent eventData)
    {
        if (eventData.Button != 0)
            return;

        Show();
        onClick?.Invoke();
    }

    public virtual void OnSubmit(UIEvent eventData) => Show();

    public virtual void OnCancel(UIEvent eventData) => Hide();

    protected override void OnCreated()
    {
        base.OnCreated();
        value = ClampOptionIndex(value);
        _isInitialized = true;
        if (template != null)
            template.SceneObject.SetActive(false);
        RefreshShownValue();
    }

    /// <summary>Without options, returns the index unchanged.</summary>
    private int ClampOptionIndex(int index) => options.Count == 0 ? index : Math.Clamp(index, 0, options.Count - 1);

    private void SetAndRefresh<T>(ref T field, T value)
    {
        field = value;
        if (_isInitialized)
            RefreshShownValue();
    }

    /// <summary>Validates the template and adds the components that an open list needs.</summary>
    private bool SetupTemplate()
    {
        if (template == null)
        {
            return RejectTemplate("The dropdown template is not assigned. It needs to be assigned and must have a child object"
                + " with a toggle serving as the item.");
        }

        var list = template.SceneObject;
        list.SetActive(true);
        var toggle = list.GetInChildren<Toggle>();
        _hasValidTemplate = IsValidTemplate(list, toggle);
        if (_hasValidTemplate)
            AddTemplateComponents(list, toggle!);
        list.SetActive(false);
        return _hasValidTemplate;
    }

    private bool IsValidTemplate(SceneObject list, Toggle? toggle)
    {
        if (toggle == null || toggle.SceneObject == list)
            return RejectTemplate("The dropdown template is not valid. It must have a child object with a toggle serving as the item.");
        if (toggle.Transform.Parent as UIRect == null)
            return RejectTemplate("The dropdown template is not valid. The item's parent must have a UI rectangle.");
        if (itemText != null && !itemText.Transform.IsChildOf(toggle.Transform))
            return RejectTemplate("The dropdown template is not valid. The item text must be on the item object or its children.");
        if (itemImage != null && !itemImage.Transform.IsChildOf(toggle.Transform))
            return RejectTemplate("The dropdown template is not valid. The item image must be on the item object or its children.");
        return true;
    }

    private bool RejectTemplate(string reason)
    {
        GameConsole.Error($"{reason} ({Name})");
        return false;
    }

    private void AddTemplateComponents(SceneObject list, Toggle toggle)
    {
        var item = toggle.AddComponent<DropdownItem>();
        (item.text, item.image, item.toggle, item.rectTransform) = (itemText, itemImage, toggle, toggle.UIRect);
        UGUITools.AddMissingComponent<Canvas>(list);
        UGUITools.AddMissingComponent<CanvasRaycaster>(list);
        UGUITools.AddMissingComponent<CanvasGroup>(list);
        UGUITools.AddMissingComponent<CanvasDepth>(list).order = ListSortingOrder;
    }

    /// <summary>Listeners receive the index of the selected option.</summary>
    [LuaVisible]
    public sealed class DropdownEvent : ListenerList<int>;
}
