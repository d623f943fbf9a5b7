using Fields = System.Collections.Generic.List<(string Name, object? Value)>;

namespace Test;

/// <summary>Describes all elements of the screens for a test driver.</summary>
internal static class ScreenTree
{
    /// <param name="onlyVisible">Whether hidden elements, with all below them, are left out.</param>
    public static Fields Dump(bool onlyVisible)
    {
        var children = new List<Fields>();
        if (UIOperateMgr.GetInstance().UIRoot is Transform root && (!onlyVisible || IsVisible(root)))
            children.Add(Dump(root, 0, onlyVisible));
        return Node("<Root>", [("name", "<Root>"), ("type", "Root"), ("visible", true)], children);
    }

    /// <param name="order">Its place among its siblings.</param>
    private static Fields Dump(Transform place, int order, bool onlyVisible)
    {
        var children = new List<Fields>();
        for (var i = 0; i < place.ChildCount; i++)
        {
            var child = place.GetChild(i);
            if (!onlyVisible || IsVisible(child))
                children.Add(Dump(child, i, onlyVisible));
        }

        return Node(place.Name, Describe(place, order), children);
    }

    private static Fields Node(string name, Fields payload, List<Fields> children)
    {
        Fields node = [("name", name), ("payload", payload)];
        if (children.Count > 0)
            node.Add(("children", children));
        return node;
    }

    private static bool IsVisible(Transform place) => place.SceneObject.ActiveInHierarchy;

    /// <summary>Places and sizes are parts of the screen, counted from its upper left corner.</summary>
    private static Fields Describe(Transform place, int order)
    {
        var element = place.SceneObject;
        var (middle, size) = FindPlace(place);
        var rect = place as UIRect;
        var image = element.GetComponent<Image>();
        return
        [
            ("name", place.Name),
            ("type", TypeOf(element)),
            ("visible", IsVisible(place)),
            ("pos", Pair(middle)),
            ("size", Pair(size)),
            ("scale", new[] { 1f, 1f }),
            ("anchorPoint", Pair(rect == null ? new Vector2(0.5f) : new Vector2(rect.Pivot.X, 1 - rect.Pivot.Y))),
            ("zOrders", new Fields { ("global", 0), ("local", -order) }),
            ("text", element.GetComponent<Text>() is Text text ? text.Content : null),
            ("inputshowtext", element.GetComponent<InputField>() is InputField field ? field.Text : null),
            ("scroll_pos", element.GetComponent<ScrollView>() is ScrollView list ? Pair(list.NormalizedPosition) : null),
            ("texture", image != null && image.Sprite != null ? image.Sprite.Name : null),
            ("_instanceId", element.InstanceId),
            ("ison", element.GetComponent<Toggle>() is Toggle toggle ? toggle.IsOn : null),
        ];
    }

    /// <summary>What an element does counts before how it looks: most buttons have an image, too.</summary>
    private static string TypeOf(SceneObject element)
    {
        string? look = null;
        foreach (var component in element.Components)
        {
            if (component is Selectable or ScrollView)
                return component.GetType().Name;
            if (component is Text or Image or RawImage)
                look ??= component.GetType().Name;
        }

        return look ?? "GameObject";
    }

    private static (Vector2 Middle, Vector2 Size) FindPlace(Transform place)
    {
        if (place is not UIRect rect || UIOperateMgr.GetInstance().UICamera is not Camera camera)
            return default;

        Span<Vector3> corners = stackalloc Vector3[4];
        rect.GetWorldCorners(corners);
        var low = camera.WorldToViewportPoint(corners[0]);
        var high = camera.WorldToViewportPoint(corners[2]);
        return (new Vector2(low.X + high.X, 2 - low.Y - high.Y) / 2, new Vector2(high.X - low.X, high.Y - low.Y));
    }

    private static float[] Pair(Vector2 value) => [value.X, value.Y];
}
