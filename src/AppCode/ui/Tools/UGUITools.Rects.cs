// Measures and moves the rectangles of UI elements.
public static partial class UGUITools
{
    private const string MiddleLayerName = "MiddleLayer";

    public static void SetRectTransformOffset(SceneObject go, Vector2 offsetMin, Vector2 offsetMax)
    {
        if (go.Transform is UIRect rect)
            (rect.OffsetMin, rect.OffsetMax) = (offsetMin, offsetMax);
    }

    public static void SetRectTransformAnchor(SceneObject go, Vector2 anchorMin, Vector2 anchorMax)
    {
        if (go.Transform is UIRect rect)
            (rect.AnchorMin, rect.AnchorMax) = (anchorMin, anchorMax);
    }

    public static void SetRectTransSize(SceneObject go, int width, int height)
    {
        var rect = (UIRect)go.Transform;
        rect.SetSize(0, width);
        rect.SetSize(1, height);
    }

    /// <summary>Sets the height of a column to the sum of its elements' preferred heights, without spacing and padding.</summary>
    /// <exception cref="ArgumentException">The object has no vertical layout group.</exception>
    public static void UpdateVerticalLayeroutGroup(SceneObject go)
    {
        if (go.GetComponent<VerticalLayoutGroup>() == null)
            throw new ArgumentException($"{go.Name} has no {nameof(VerticalLayoutGroup)}", nameof(go));

        var height = 0f;
        for (var i = 0; i < go.Transform.ChildCount; i++)
        {
            // Unlike in a layout, inactive children count, too.
            var elements = go.Transform.GetChild(i).SceneObject.Components.OfType<ILayoutElement>();
            var chosen = elements.Where(static element => element.preferredHeight >= 0)
                .MaxBy(static element => (element.layoutPriority, element.preferredHeight));
            height += chosen?.preferredHeight ?? 0;
        }

        ((UIRect)go.Transform).SetSize(1, height);
    }

    /// <summary>Returns the lower left, upper left, upper right and lower right corner, in world space.</summary>
    public static Vector3[] GetWorldCorners(UIRect rect)
    {
        var corners = new Vector3[4];
        rect.GetWorldCorners(corners);
        return corners;
    }

    /// <summary>
    /// Returns the element's rectangle in the window, in pixels. The object "MiddleLayer" must fill the window and be centered on the
    /// world's origin.
    /// </summary>
    public static Rect ConvertLocalRectToCanvas(UIRect rect)
    {
        var halfSize = GetWorldCorners((UIRect)SceneObject.Find(MiddleLayerName)!.Transform)[2];
        var corners = GetWorldCorners(rect);
        var window = Engine.Current.Window;
        var pixelsPerUnit = new Vector2(window.Width / halfSize.X, window.Height / halfSize.Y) * 0.5f;
        var min = new Vector2(halfSize.X + corners[0].X, halfSize.Y + corners[0].Y) * pixelsPerUnit;
        var max = new Vector2(halfSize.X + corners[2].X, halfSize.Y + corners[2].Y) * pixelsPerUnit;
        return new Rect(min.X, min.Y, max.X - min.X, max.Y - min.Y);
    }

    /// <summary>Whether an element is inside another one; edges may touch. Assumes that the inner element's pivot is its center.</summary>
    public static bool IsContainUI(UIRect? big, UIRect? small)
    {
        if (big == null || small == null)
            return false;

        var outer = GetWorldCorners(big);
        var inner = GetWorldCorners(small);
        var center = small.Position;

        // In a scaled window, the positions of touching edges differ by rounding errors.
        var half = (inner[2] - inner[0]) * 0.5f - (outer[2] - outer[0]) * 0.0001f;
        return outer[0].X <= center.X - half.X && center.X + half.X <= outer[2].X
            && outer[0].Y <= center.Y - half.Y && center.Y + half.Y <= outer[2].Y;
    }

    /// <summary>Moves the child to the pointer's position in its parent, and returns this position.</summary>
    public static Vector2 MoveToMousePoint(SceneObject child, SceneObject parent, Camera? camera)
    {
        if (!ScreenSpace.TryGetLocalPoint((UIRect)parent.Transform, Engine.Current.Input.PointerPosition, camera, out var point))
            return Vector2.Zero;

        child.Transform.LocalPosition = new Vector3(point, 0);
        return point;
    }

    public static bool ContainMousePoint(SceneObject go, Camera? camera) =>
        go.Transform is UIRect rect && ScreenSpace.Contains(rect, Engine.Current.Input.PointerPosition, camera);

    /// <summary>Whether a point is inside a polygon. Both are in the polygon's local space.</summary>
    public static bool IsLocalPositionInPolygon2D(float x, float y, PolygonShape? collider)
    {
        if (collider == null)
            return false;

        // Even-odd rule: the point is inside if the number of edges to its right is odd.
        var isInside = false;
        var points = collider.Points;
        for (int i = 0, j = points.Length - 1; i < points.Length; j = i++)
        {
            var (a, b) = (points[i], points[j]);
            if (a.Y > y != b.Y > y && x < a.X + (y - a.Y) * (b.X - a.X) / (b.Y - a.Y))
                isInside = !isInside;
        }

        return isInside;
    }
}
