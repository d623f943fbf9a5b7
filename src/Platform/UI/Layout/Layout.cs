namespace Platform;

/// <summary>Requests layout passes, and reads the sizes that elements need.</summary>
public static class Layout
{
    /// <summary>Requests a layout pass before the next frame is drawn, for everything that depends on the size of the rectangle.</summary>
    public static void MarkForRebuild(UIRect? rect)
    {
        if (rect != null && FindRoot(rect) is UIRect root)
            Engine.Current.UI.RebuildQueue.QueueLayout(root);
    }

    /// <summary>Lays out the rectangle and its content immediately.</summary>
    public static void RebuildNow(UIRect? rect)
    {
        if (rect != null && rect.SceneObject.ActiveInHierarchy)
            LayoutPass.Run(rect);
    }

    /// <param name="axis">0 for horizontal, 1 for vertical.</param>
    public static float GetMinSize(UIRect rect, int axis) => Math.Max(0, GetLayoutSize(rect, axis, SizeKind.Min));

    /// <summary>Returns the preferred size, or the minimum size if that is larger.</summary>
    public static float GetPreferredSize(UIRect rect, int axis) =>
        Math.Max(GetMinSize(rect, axis), GetLayoutSize(rect, axis, SizeKind.Preferred));

    public static float GetFlexibleSize(UIRect rect, int axis) => Math.Max(0, GetLayoutSize(rect, axis, SizeKind.Flexible));

    /// <summary>Returns the outermost rectangle whose layout depends on this one, or null if no component lays it out.</summary>
    private static UIRect? FindRoot(UIRect rect)
    {
        var root = rect;
        while (root.Parent is UIRect parent && HasActiveComponent<ILayoutGroup>(parent))
            root = parent;
        return root != rect || HasActiveComponent<ILayoutController>(rect) ? root : null;
    }

    private static bool HasActiveComponent<T>(UIRect rect)
    {
        var components = rect.SceneObject.Components;
        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] is T && components[i].IsActiveAndEnabled)
                return true;
        }

        return false;
    }

    private static float GetLayoutSize(UIRect rect, int axis, SizeKind kind)
    {
        var best = -1f;
        var priority = int.MinValue;
        var components = rect.SceneObject.Components;
        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] is not ILayoutElement element || !components[i].IsActiveAndEnabled
                || element.layoutPriority < priority)
            {
                continue;
            }

            var value = GetLayoutSize(element, axis, kind);
            if (value < 0 || (element.layoutPriority == priority && value <= best))
                continue;

            best = value;
            priority = element.layoutPriority;
        }

        return best;
    }

    private static float GetLayoutSize(ILayoutElement element, int axis, SizeKind kind) => kind switch
    {
        SizeKind.Min => axis == 0 ? element.minWidth : element.minHeight,
        SizeKind.Preferred => axis == 0 ? element.preferredWidth : element.preferredHeight,
        _ => axis == 0 ? element.flexibleWidth : element.flexibleHeight,
    };

    private enum SizeKind
    {
        Min,
        Preferred,
        Flexible,
    }
}
