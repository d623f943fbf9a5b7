/*
 * Runs four walks over a tree of rectangles: measure and apply the widths, then measure and apply
 * the heights. Measuring visits children before their parent, because a group adds up what its
 * children report. Applying visits the parent first, because children divide the size that it has
 * just given them. Both walks stop at an object without a suitable active component, so nothing
 * below it is reached from this root.
 */
namespace Platform;

/// <summary>
/// Lays out a tree. Sizes are calculated from the leaves up and set from the root down: first the widths, then the heights.
/// </summary>
internal static class LayoutPass
{
    public static void Run(UIRect root)
    {
        CalculateLayoutInput(root, isHorizontal: true);
        ApplyControllers(root, isHorizontal: true);
        // Heights are measured only now because they may depend on the widths just set, as with
        // wrapped text.
        CalculateLayoutInput(root, isHorizontal: false);
        ApplyControllers(root, isHorizontal: false);
    }

    private static void CalculateLayoutInput(UIRect rect, bool isHorizontal)
    {
        var components = rect.SceneObject.Components;
        if (!HasLayoutComponent(components))
            return;

        for (var i = 0; i < rect.ChildCount; i++)
        {
            if (rect.GetChild(i) is UIRect child && child.SceneObject.ActiveSelf)
                CalculateLayoutInput(child, isHorizontal);
        }

        // The children have reported by now. For a LayoutGroup, the horizontal call also refills
        // the list of children that the three later walks use.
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
        // An ILayoutElement alone is enough to be measured, but not to continue here, since it
        // sets no sizes.
        if (!HasLayoutController(components))
            return;

        // Components that resize the object itself come before those that distribute its space.
        RunControllers(components, isHorizontal, useSelfControllers: true);
        RunControllers(components, isHorizontal, useSelfControllers: false);
        for (var i = 0; i < rect.ChildCount; i++)
        {
            if (rect.GetChild(i) is UIRect child && child.SceneObject.ActiveSelf)
                ApplyControllers(child, isHorizontal);
        }
    }

    private static void RunControllers(IReadOnlyList<Component> components, bool isHorizontal, bool useSelfControllers)
    {
        for (var i = 0; i < components.Count; i++)
        {
            // The second condition splits the controllers between the two calls, so that none runs
            // twice per axis.
            if (components[i] is not ILayoutController controller
                || components[i] is ILayoutSelfController != useSelfControllers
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

    private static bool HasLayoutComponent(IReadOnlyList<Component> components)
    {
        for (var i = 0; i < components.Count; i++)
        {
            // The pattern's "or" binds more tightly than "&&", so the active check applies to both
            // interfaces.
            if (components[i] is ILayoutElement or ILayoutController && components[i].IsActiveAndEnabled)
                return true;
        }

        return false;
    }

    private static bool HasLayoutController(IReadOnlyList<Component> components)
    {
        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] is ILayoutController && components[i].IsActiveAndEnabled)
                return true;
        }

        return false;
    }
}
