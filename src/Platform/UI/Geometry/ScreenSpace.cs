namespace Platform;

/// <summary>Converts window pixels to the local space of UI elements.</summary>
public static class ScreenSpace
{
    /// <summary>
    /// Finds the point of the element under a pixel, in its local space. Returns false if the element is seen exactly from the side.
    /// </summary>
    /// <param name="camera">The camera that displays the element; null if one world unit is one pixel.</param>
    public static bool TryGetLocalPoint(UIRect rect, Vector2 screenPoint, Camera? camera, out Vector2 localPoint)
    {
        var ray = camera == null ? new Ray(new Vector3(screenPoint, 0), Vector3.UnitZ) : camera.ScreenPointToRay(screenPoint);
        var toLocal = rect.WorldToLocal;
        var start = Vector3.Transform(ray.Origin, toLocal);
        var direction = Vector3.TransformNormal(ray.Direction, toLocal);
        localPoint = default;
        if (MathF.Abs(direction.Z) < 1e-12f)
            return false;

        var hit = start - direction * (start.Z / direction.Z);
        localPoint = new Vector2(hit.X, hit.Y);
        return true;
    }

    /// <summary>Whether a pixel is inside the element's rectangle.</summary>
    public static bool Contains(UIRect rect, Vector2 screenPoint, Camera? camera) =>
        TryGetLocalPoint(rect, screenPoint, camera, out var point) && rect.Rect.Contains(point);
}
