namespace Platform;

/// <summary>Takes window pixels to the space of screen elements and back.</summary>
public static class ScreenSpace
{
    /// <summary>The element's own point under a pixel; false when the line of sight misses its plane.</summary>
    /// <param name="camera">The camera that sees the element; none when a unit of the world is a pixel.</param>
    public static bool TryGetLocalPoint(UIRect rect, Vector2 screenPoint, Camera? camera, out Vector2 point)
    {
        var (origin, direction) = GetRay(screenPoint, camera);
        var toLocal = rect.WorldToLocal;
        var start = Vector3.Transform(origin, toLocal);
        var way = Vector3.TransformNormal(direction, toLocal);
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

    private static (Vector3 Origin, Vector3 Direction) GetRay(Vector2 screenPoint, Camera? camera)
    {
        if (camera == null)
            return (new Vector3(screenPoint, -1000), Vector3.UnitZ);

        var window = Engine.Current.Window;
        var size = camera.Target is RenderTexture target
            ? new Vector2(target.Width, target.Height)
            : new Vector2(window.Width, window.Height);
        var fromCenter = (screenPoint - size / 2) / size.Y;
        var place = camera.Transform;
        if (camera.IsOrthographic)
        {
            var offset = fromCenter * 2 * camera.OrthographicSize;
            return (place.Position + place.Right * offset.X + place.Up * offset.Y, place.Forward);
        }

        var spread = fromCenter * 2 * MathF.Tan(camera.FieldOfView * MathF.PI / 360);
        return (place.Position, place.Forward + place.Right * spread.X + place.Up * spread.Y);
    }
}
