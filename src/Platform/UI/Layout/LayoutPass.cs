namespace Platform;

/// <summary>
/// Lays out a tree. Sizes are calculated from the leaves up and set from the root down: first the widths, then the heights.
/// </summary>
internal static class LayoutPass
{
    public static void Run(UIRect root)
    {
        CalculateInput(root, isHorizontal: true);
        ApplyControllers(root, isHorizontal: true);
        CalculateInput(root, isHorizontal: false);
        ApplyControllers(root, isHorizontal: false);
    }

    private static void CalculateInput(UIRect rect, bool isHorizontal)
    {
        var components = rect.SceneObject.Components;
        if (!HasLayout(components))
            return;

        for (var i = 0; i < rect.ChildCount; i++)
        {
            if (rect.GetChild(i) is UIRect child && child.SceneObject.ActiveSelf)
                CalculateInput(child, isHorizontal);
        }

        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] is not ILayoutElement element || !components[i].IsActiveAndEnabled)
                continue;

            if (isHorizontal)
                element.CalculateLayoutInputHorizontal();
            else
                element.CalculateLayoutInputVertical();
        }
    }

    private static void ApplyControllers(UIRect rect, bool isHorizontal)
    {
        var components = rect.SceneObject.Components;
        if (!HasController(components))
            return;

        // Components that resize the object itself come before those that distribute its space.
        SetLayout(components, isHorizontal, isSelf: true);
        SetLayout(components, isHorizontal, isSelf: false);
        for (var i = 0; i < rect.ChildCount; i++)
        {
            if (rect.GetChild(i) is UIRect child && child.SceneObject.ActiveSelf)
                ApplyControllers(child, isHorizontal);
        }
    }

    private static void SetLayout(IReadOnlyList<Component> components, bool isHorizontal, bool isSelf)
    {
        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] is not ILayoutController controller
                || components[i] is ILayoutSelfController != isSelf
                || !components[i].IsActiveAndEnabled)
            {
                continue;
            }

            if (isHorizontal)
                controller.SetLayoutHorizontal();
            else
                controller.SetLayoutVertical();
        }
    }

    private static bool HasLayout(IReadOnlyList<Component> components)
    {
        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] is ILayoutElement or ILayoutController && components[i].IsActiveAndEnabled)
                return true;
        }

        return false;
    }

    private static bool HasController(IReadOnlyList<Component> components)
    {
        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] is ILayoutController && components[i].IsActiveAndEnabled)
                return true;
        }

        return false;
    }
}
