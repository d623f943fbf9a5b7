namespace Platform;

public sealed partial class Canvas
{
    /// <summary>Takes a position of the world to window pixels from the lower left corner.</summary>
    internal Matrix4x4 WorldToPixels
    {
        get
        {
            if (Outer is Canvas outer)
                return outer.WorldToPixels;

            var rect = UIRect.Rect;
            return UIRect.WorldToLocal
                * Matrix4x4.CreateTranslation(-rect.x, -rect.y, 0)
                * Matrix4x4.CreateScale(_scaleFactor);
        }
    }

    /// <summary>The pixels that the screen fills.</summary>
    internal Vector2 PixelSize
    {
        get
        {
            var camera = Root.WorldCamera;
            if (camera != null && camera.Target is RenderTexture target)
                return new Vector2(target.Width, target.Height);

            var window = Engine.Current.Window;
            return new Vector2(window.Width, window.Height);
        }
    }

    /// <summary>Fills the window or the camera's view; called once a frame.</summary>
    internal void Fit()
    {
        if (!IsRoot)
            return;

        var pixels = PixelSize;
        if (pixels.X <= 0 || pixels.Y <= 0)
            return;

        var scaler = GetComponent<CanvasScaler>();
        if (scaler != null && scaler.IsActive())
            ScaleFactor = scaler.GetScale(pixels);

        var rect = UIRect;
        rect.SizeDelta = pixels / _scaleFactor;
        var fromCenter = (rect.Pivot - new Vector2(0.5f)) * pixels;
        if (WorldCamera is Camera camera && camera != null)
        {
            var pixel = ViewHeight(camera) / pixels.Y;
            var place = camera.Transform;
            var center = place.Position + place.Forward * PlaneDistance;
            Place(rect, center + place.Right * fromCenter.X * pixel + place.Up * fromCenter.Y * pixel,
                place.Rotation, pixel * _scaleFactor);
        }
        else
        {
            Place(rect, new Vector3(pixels / 2 + fromCenter, 0), Quaternion.Identity, _scaleFactor);
        }
    }

    private float ViewHeight(Camera camera) => camera.IsOrthographic
        ? camera.OrthographicSize * 2
        : 2 * PlaneDistance * MathF.Tan(camera.FieldOfView * MathF.PI / 360);

    private static void Place(UIRect rect, Vector3 position, Quaternion rotation, float scale)
    {
        // Writing a place marks all below as moved.
        if (!rect.Position.IsAt(position))
            rect.Position = position;
        if (rect.Rotation != rotation)
            rect.Rotation = rotation;
        if (rect.LocalScale != new Vector3(scale))
            rect.LocalScale = new Vector3(scale);
    }
}
