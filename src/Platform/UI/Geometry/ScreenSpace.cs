namespace Platform;

/// <summary>Takes window pixels to the space of screen elements and back.</summary>
public static class ScreenSpace
{
    /// <summary>The element's own point under a pixel; false when the line of sight misses its plane.</summary>
    /// <param name="camera">The camera that sees the element; none when a unit of the world is a pixel.</param>
    public static bool TryGetLocalPoint(UIRect rect, Vector2 screenPoint, Camera? camera, out Vector2 point)
    {
        var ray = camera == null ? new Ray(new Vector3(screenPoint, 0), Vector3.UnitZ) : camera.ScreenPointToRay(screenPoint);
        var toLocal = rect.WorldToLocal;
        var start = Vector3.Transform(ray.Origin, toLocal);
        var way = Vector3.TransformNormal(ray.Direction, toLocal);
        point = default;
        if (MathF.Abs(way.Z) < 1e-12f)
            return false;

        var hit = start - way * (start.Z / way.Z);
        point = new Vector2(hit.X, hit.Y);
        return true;
    }

    /// <summary>Whether the element's rectangle lies under a pixel.</summary>
    public static bool Contains(UIRect rect, Vector2 screenPoint, Camera? camera) =>
        TryGetLocalPoint(rect, screenPoint, camera, out var point) && rect.Rect.Contains(point);
}
