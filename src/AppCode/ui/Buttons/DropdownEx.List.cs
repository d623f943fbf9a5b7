using System.Collections;
using GameEngine.Utils;

// Opens and closes the list of options.
public partial class DropdownEx
{
    /// <summary>In seconds, independent of the time scale.</summary>
    private const float FadeDuration = 0.15f;

    private readonly List<DropdownItem> _items = [];
    private FloatTween? _fadeTween;
    private SceneObject? _listObject;
    private SceneObject? _clickBlocker;
    private bool _isClosing;
    private bool _hasRaisedOnHide;

    public void Show()
    {
        if (_listObject != null || !IsActive() || !IsInteractable() || (!_hasValidTemplate && !SetupTemplate()))
            return;

        if (rootCanvas == null)
        {
            GameLogger.Error("The dropdown {0} has no root canvas.", Name);
            return;
        }

        template!.SceneObject.SetActive(true);
        _listObject = CreateDropdownList(template.SceneObject);
        _listObject.SetActive(true);
        _listObject.GetComponent<CanvasDepth>()!.Update();
        var list = (UIRect)_listObject.Transform;
        var itemTemplate = _listObject.GetInChildren<DropdownItem>(includeInactive: true)!;
        itemTemplate.SceneObject.SetActive(true);
        AddRows(itemTemplate, list);
        KeepInside(list, rootCanvas.UIRect);

        FadeList(0, 1);
        template.SceneObject.SetActive(false);
        itemTemplate.SceneObject.SetActive(false);
        _clickBlocker = CreateBlocker(rootCanvas);
        _hasRaisedOnHide = false;
    }

    /// <summary>Closes the list without changing the value.</summary>
    public void Hide()
    {
        if (_listObject != null && !_isClosing)
        {
            _isClosing = true;
            var group = _listObject.GetComponent<CanvasGroup>()!;
            group.BlocksRaycasts = false;
            FadeList(group.Alpha, 0);
            StartCoroutine(RemoveListAfterFade());
        }

        if (_clickBlocker != null)
            DestroyBlocker(_clickBlocker);
        _clickBlocker = null;
        if (IsActive())
            Select();
        if (_hasRaisedOnHide)
            return;

        _hasRaisedOnHide = true;
        onHide?.Invoke();
    }

    protected virtual SceneObject CreateDropdownList(SceneObject template) =>
        template.Instantiate("Dropdown List", template.Transform.Parent);

    protected virtual void DestroyDropdownList(SceneObject list) => list.Destroy();

    protected virtual DropdownItem CreateItem(DropdownItem template) =>
        template.SceneObject.Instantiate(parent: template.Transform.Parent).GetComponent<DropdownItem>()!;

    /// <summary>Called for each row before the list is destroyed together with its rows.</summary>
    protected virtual void DestroyItem(DropdownItem item)
    {
    }

    /// <summary>Creates an invisible full-screen button behind the list. Clicking it closes the list.</summary>
    protected virtual SceneObject CreateBlocker(Canvas root)
    {
        var blocker = new SceneObject("Blocker") { Layer = root.SceneObject.Layer };
        var rect = blocker.AddComponent<UIRect>();
        rect.SetParent(root.Transform, keepWorldPosition: false);
        rect.Stretch(Vector2.Zero, Vector2.One, Vector2.Zero, Vector2.Zero);
        var list = _listObject!.GetComponent<CanvasDepth>()!;
        blocker.AddComponent<CanvasDepth>().SetLayerAndOrder(list.sortingLayerName, list.order - 1, isUI: true);
        blocker.AddComponent<Image>().Color = Color.Clear;
        blocker.AddComponent<Button>().OnClick.AddListener(Hide);
        return blocker;
    }

    protected virtual void DestroyBlocker(SceneObject blocker) => blocker.Destroy();

    protected override void OnDisabled()
    {
        // This also cancels the removal of a fading list, so the list is removed below.
        StopAllCoroutines();
        if (_listObject != null)
            _hasRaisedOnHide = true;
        RemoveList();
        if (_clickBlocker != null)
            DestroyBlocker(_clickBlocker);
        _clickBlocker = null;
        base.OnDisabled();
    }

    private void AddRows(DropdownItem itemTemplate, UIRect list)
    {
        var row = itemTemplate.rectTransform!;
        var content = (UIRect)row.Parent!;
        var height = row.Rect.height;
        var below = row.Rect.y - content.Rect.y + row.LocalPosition.Y;
        var above = row.Rect.YMax - content.Rect.YMax + row.LocalPosition.Y;
        for (var i = 0; i < options.Count; i++)
            AddRow(options[i], i, itemTemplate);

        content.SizeDelta = content.SizeDelta with { Y = height * options.Count + below - above };
        var spare = list.Rect.height - content.Rect.height;
        if (spare > 0)
            list.SizeDelta -= new Vector2(0, spare);

        for (var i = 0; i < _items.Count; i++)
        {
            var rect = _items[i].rectTransform!;
            rect.AnchorMin = rect.AnchorMin with { Y = 0 };
            rect.AnchorMax = rect.AnchorMax with { Y = 0 };
            rect.SizeDelta = rect.SizeDelta with { Y = height };
            rect.AnchoredPosition = rect.AnchoredPosition with { Y = below + height * (_items.Count - 1 - i + rect.Pivot.Y) };
        }
    }

    private void AddRow(OptionData option, int index, DropdownItem itemTemplate)
    {
        var item = CreateItem(itemTemplate);
        item.SceneObject.SetActive(true);
        item.Name = option.text == null ? $"Item {index}" : $"Item {index}: {option.text}";
        option.ShowOn(item.text, item.image);
        _items.Add(item);

        var toggle = item.toggle!;
        toggle.IsOn = index == value;
        toggle.OnValueChanged.AddListener(_ => OnRowToggled(toggle, index));
        if (toggle.IsOn)
            toggle.Select();
        if (index > 0)
            LinkNavigation(_items[index - 1].toggle!, toggle);
    }

    /// <summary>Links two neighboring rows for navigation with the arrow keys.</summary>
    private static void LinkNavigation(Toggle upper, Toggle lower)
    {
        upper.Navigation.mode = lower.Navigation.mode = NavigationMode.Explicit;
        upper.Navigation.down = upper.Navigation.right = lower;
        lower.Navigation.up = lower.Navigation.left = upper;
    }

    private void OnRowToggled(Toggle toggle, int index)
    {
        if (!toggle.IsOn)
        {
            // The click turned off the selected row. Turning it on again calls this method once more, which closes the list.
            toggle.IsOn = true;
            return;
        }

        value = index;
        Hide();
    }

    /// <summary>Flips the list to the other side of the control if it would extend beyond the screen, separately for each axis.</summary>
    private static void KeepInside(UIRect list, UIRect screen)
    {
        for (var axis = 0; axis < 2; axis++)
        {
            // In a scaled window, the positions of touching edges differ by rounding errors.
            var (bounds, limits) = (list.GetBoundsIn(screen), screen.Rect);
            var tolerance = limits.Size[axis] * 0.0001f;
            if (bounds.Position[axis] < limits.Position[axis] - tolerance
                || bounds.Position[axis] + bounds.Size[axis] > limits.Position[axis] + limits.Size[axis] + tolerance)
            {
                list.Mirror(axis);
            }
        }
    }

    private void FadeList(float startAlpha, float endAlpha)
    {
        _fadeTween ??= new FloatTween(this);
        _fadeTween.Run(startAlpha, endAlpha, FadeDuration, SetAlpha);
    }

    private void SetAlpha(float alpha)
    {
        if (_listObject != null)
            _listObject.GetComponent<CanvasGroup>()!.Alpha = alpha;
    }

    private IEnumerator RemoveListAfterFade()
    {
        yield return new WaitForSeconds(FadeDuration, useGameTime: false);
        RemoveList();
    }

    private void RemoveList()
    {
        foreach (var item in _items)
            DestroyItem(item);
        _items.Clear();
        if (_listObject != null)
            DestroyDropdownList(_listObject);
        _listObject = null;
        _isClosing = false;
    }
}

/// <summary>One row of an open dropdown list.</summary>
public sealed class DropdownItem : Component, IPointerEnterHandler, ICancelHandler
{
    [Saved]
    public Text? text { get; set; }

    [Saved]
    public Image? image { get; set; }

    [Saved]
    public UIRect? rectTransform { get; set; }

    [Saved]
    public Toggle? toggle { get; set; }

    public void OnPointerEnter(PointerEvent eventData) => Engine.Current.UI.Events.Select(SceneObject);

    public void OnCancel(UIEvent eventData)
    {
        var owner = SceneObject.GetInParents<DropdownEx>();
        if (owner != null)
            owner.Hide();
    }
}
