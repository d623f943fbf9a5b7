namespace Platform;

/// <summary>Displays one of several options. A click opens the list of all options.</summary>
public class Dropdown : Selectable, IPointerClickHandler, ISubmitHandler, ICancelHandler
{
    /// <summary>
    /// Sorting order of the list, above everything else. The blocker, which catches clicks outside the list, is one below.
    /// </summary>
    private const int ListSortingOrder = short.MaxValue;

    private SceneObject? _openList;
    private SceneObject? _clickBlocker;

    /// <summary>
    /// An inactive object, which is copied when the list opens. Its first toggle is copied for each option, and the toggle's parent grows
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
            UpdateCaption();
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
            UpdateCaption();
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
            // Not clamped until the object is first activated, since the options may be set after the value.
            var clamped = IsCreated ? Math.Clamp(value, 0, Math.Max(Options.Count - 1, 0)) : value;
            if (field == clamped)
                return;

            field = clamped;
            UpdateCaption();
            Notify(OnValueChanged, clamped);
        }
    }

    [Saved]
    public ListenerList<int> OnValueChanged { get; set; } = new();

    public bool IsOpen => _openList != null;

    public virtual void OnPointerClick(PointerEvent eventData)
    {
        if (eventData.Button == 0)
            Show();
    }

    public virtual void OnSubmit(UIEvent eventData) => Show();

    public virtual void OnCancel(UIEvent eventData) => Hide();

    /// <summary>Opens the list, if there are any options.</summary>
    public void Show()
    {
        if (IsOpen || !IsActive() || !IsInteractable() || Options.Count == 0 || Template == null
            || UISystem.FindCanvas(Transform) is not Canvas canvas)
        {
            return;
        }

        var list = Template.SceneObject.Instantiate("Dropdown List", Template.Parent);
        var row = list.GetInChildren<Toggle>(includeInactive: true);
        if (row == null || row.SceneObject == list)
        {
            GameConsole.Error($"The template of {Name} has no child toggle that could show an option.");
            list.DestroyNow();
            return;
        }

        _openList = list;
        PutOnTop(list, canvas.Root, ListSortingOrder);
        list.SetActive(true);
        AddRows(row);
        FitToScreen((UIRect)list.Transform, (UIRect)row.Transform.Parent!, canvas.Root.UIRect);

        _clickBlocker = canvas.Root.UIRect.AddStretchedChild("Blocker").SceneObject;
        PutOnTop(_clickBlocker, canvas.Root, ListSortingOrder - 1);
        _clickBlocker.AddComponent<Image>().Color = Color.Clear;
        _clickBlocker.AddComponent<Button>().OnClick.AddListener(Hide);
    }

    /// <summary>Closes the list without changing the value.</summary>
    public void Hide()
    {
        if (!IsOpen)
            return;

        _openList!.Destroy();
        _clickBlocker!.Destroy();
        _openList = _clickBlocker = null;
        if (IsActive())
            Select();
    }

    protected internal override void OnCreated()
    {
        base.OnCreated();
        ClampValue();
    }

    protected internal override void OnEnabled()
    {
        base.OnEnabled();
        UpdateCaption();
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

    private void UpdateCaption()
    {
        if (IsCreated && Caption != null)
            Caption.Content = (uint)Value < (uint)Options.Count ? Options[Value] : "";
    }

    private static void PutOnTop(SceneObject target, Canvas rootCanvas, int sortingOrder)
    {
        var canvas = target.GetComponent<Canvas>() is Canvas existing ? existing : target.AddComponent<Canvas>();
        (canvas.OverrideSorting, canvas.SortingLayer, canvas.SortingOrder) = (true, rootCanvas.SortingLayer, sortingOrder);
        if (target.GetComponent<CanvasRaycaster>() == null)
            target.AddComponent<CanvasRaycaster>();
    }

    /// <summary>Displays each option in a copy of the first row, from top to bottom.</summary>
    private void AddRows(Toggle firstRow)
    {
        var content = (UIRect)firstRow.Transform.Parent!;
        var height = firstRow.UIRect.Rect.height;
        var top = content.Rect.YMax - firstRow.UIRect.GetBoundsIn(content).YMax;
        content.SetSize(1, content.Rect.height + height * (Options.Count - 1));
        for (var i = 0; i < Options.Count; i++)
        {
            var row = i == 0 ? firstRow : firstRow.SceneObject.Instantiate(parent: content).GetComponent<Toggle>()!;
            row.UIRect.SetInset(RectEdge.Top, top + height * i, height);
            row.IsOn = i == Value;
            if (row.SceneObject.GetInChildren<Text>(includeInactive: true) is Text text)
                text.Content = Options[i];

            var option = i;
            row.OnValueChanged.AddListener(_ =>
            {
                Value = option;
                Hide();
            });
        }
    }

    /// <summary>Shrinks the list to the height of its rows, and opens it upward if it would extend below the screen.</summary>
    private static void FitToScreen(UIRect list, UIRect content, UIRect screen)
    {
        if (list.Rect.height > content.Rect.height)
            list.SetSize(1, content.Rect.height);
        if (list.GetBoundsIn(screen).y < screen.Rect.y)
            list.Mirror(1);
    }
}
