public partial class DropdownEx
{
    /// <summary>Sorting order of the list. The blocker behind it uses the next lower one.</summary>
    private const int ListOrder = 3000;

    private bool _hasValidTemplate;

    /// <summary>Validates the template and adds the components that an open list needs.</summary>
    private bool SetupTemplate()
    {
        if (template == null)
        {
            return Refuse("The dropdown template is not assigned. It needs to be assigned and must have a child object"
                + " with a toggle serving as the item.");
        }

        var list = template.SceneObject;
        list.SetActive(true);
        var toggle = list.GetInChildren<Toggle>();
        _hasValidTemplate = Check(list, toggle);
        if (_hasValidTemplate)
            Prepare(list, toggle!);
        list.SetActive(false);
        return _hasValidTemplate;
    }

    private bool Check(SceneObject list, Toggle? toggle)
    {
        if (toggle == null || toggle.SceneObject == list)
            return Refuse("The dropdown template is not valid. It must have a child object with a toggle serving as the item.");
        if (toggle.Transform.Parent as UIRect == null)
            return Refuse("The dropdown template is not valid. The item's parent must have a UI rectangle.");
        if (itemText != null && !itemText.Transform.IsChildOf(toggle.Transform))
            return Refuse("The dropdown template is not valid. The item text must be on the item object or its children.");
        if (itemImage != null && !itemImage.Transform.IsChildOf(toggle.Transform))
            return Refuse("The dropdown template is not valid. The item image must be on the item object or its children.");
        return true;
    }

    private bool Refuse(string reason)
    {
        GameConsole.Error($"{reason} ({Name})");
        return false;
    }

    private void Prepare(SceneObject list, Toggle toggle)
    {
        var item = toggle.AddComponent<DropdownItem>();
        (item.text, item.image, item.toggle, item.rectTransform) = (itemText, itemImage, toggle, toggle.UIRect);
        GetOrAdd<Canvas>(list);
        GetOrAdd<CanvasHitTester>(list);
        GetOrAdd<CanvasGroup>(list);
        GetOrAdd<CanvasDepth>(list).order = ListOrder;
    }

    private static T GetOrAdd<T>(SceneObject target) where T : Component, new()
    {
        var component = target.GetComponent<T>();
        return component != null ? component : target.AddComponent<T>();
    }
}
