using Fields = System.Collections.Generic.List<(string Name, object? Value)>;

namespace Test;

/// <summary>Describes the hierarchy of UI elements for test drivers.</summary>
internal static class UITree
{
    /// <param name="onlyVisible">Whether to omit hidden elements and their descendants.</param>
    public static Fields Dump(bool onlyVisible)
    {
        var children = new List<Fields>();
        if (UIOperateMgr.GetInstance().UIRoot is Transform root && (!onlyVisible || IsVisible(root)))
            children.Add(Dump(root, 0, onlyVisible));
        return CreateNode("<Root>", [("name", "<Root>"), ("type", "Root"), ("visible", true)], children);
    }

    /// <param name="siblingIndex">The element's index among its siblings.</param>
    private static Fields Dump(Transform transform, int siblingIndex, bool onlyVisible)
    {
        var children = new List<Fields>();
        for (var i = 0; i < transform.ChildCount; i++)
        {
            var child = transform.GetChild(i);
            if (!onlyVisible || IsVisible(child))
                children.Add(Dump(child, i, onlyVisible));
        }

        return CreateNode(transform.Name, CreatePayload(transform, siblingIndex), children);
    }

    private static Fields CreateNode(string name, Fields payload, List<Fields> children)
    {
        Fields node = [("name", name), ("payload", payload)];
        if (children.Count > 0)
            node.Add(("children", children));
        return node;
    }

    private static bool IsVisible(Transform transform) => transform.SceneObject.ActiveInHierarchy;

    /// <summary>Positions and sizes are fractions of the screen's size, measured from its top left corner.</summary>
    private static Fields CreatePayload(Transform transform, int siblingIndex)
    {
        var element = transform.SceneObject;
        var (center, size) = MeasureOnScreen(transform);
        var rect = transform as UIRect;
        var image = element.GetComponent<Image>();
        return
        [
            ("name", transform.Name),
            ("type", GetTypeName(element)),
            ("visible", IsVisible(transform)),
            ("pos", ToArray(center)),
            ("size", ToArray(size)),
            ("scale", new[] { 1f, 1f }),
            ("anchorPoint", ToArray(rect == null ? new Vector2(0.5f) : new Vector2(rect.Pivot.X, 1 - rect.Pivot.Y))),
            ("zOrders", new Fields { ("global", 0), ("local", -siblingIndex) }),
            ("text", element.GetComponent<Text>() is Text text ? text.Content : null),
            ("inputshowtext", element.GetComponent<InputField>() is InputField field ? field.Text : null),
            ("scroll_pos", element.GetComponent<ScrollView>() is ScrollView list ? ToArray(list.NormalizedPosition) : null),
            ("texture", image != null && image.Sprite != null ? image.Sprite.Name : null),
            ("_instanceId", element.InstanceId),
            ("ison", element.GetComponent<Toggle>() is Toggle toggle ? toggle.IsOn : null),
        ];
    }

    /// <summary>Interactive components take precedence over visual ones, since most buttons have an image, too.</summary>
    private static string GetTypeName(SceneObject element)
    {
        string? visual = null;
        foreach (var component in element.Components)
        {
            if (component is Selectable or ScrollView)
                return component.GetType().Name;
            if (component is Text or Image or RawImage)
                visual ??= component.GetType().Name;
        }

        return visual ?? "GameObject";
    }

    private static (Vector2 Center, Vector2 Size) MeasureOnScreen(Transform transform)
    {
        if (transform is not UIRect rect || UIOperateMgr.GetInstance().UICamera is not Camera camera)
            return default;

        Span<Vector3> corners = stackalloc Vector3[4];
        rect.GetWorldCorners(corners);
        var low = camera.WorldToViewportPoint(corners[0]);
        var high = camera.WorldToViewportPoint(corners[2]);
        return (new Vector2(low.X + high.X, 2 - low.Y - high.Y) / 2, new Vector2(high.X - low.X, high.Y - low.Y));
    }

    private static float[] ToArray(Vector2 value) => [value.X, value.Y];
}
