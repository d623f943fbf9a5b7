namespace Platform;

public sealed partial class Canvas
{
    private bool _wasInWindow;
    private (Vector3 Position, Quaternion Rotation, float Scale, int MoveCount) _place;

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

    /// <summary>Whether the screen is seen in the window: its camera runs and does not draw into a texture.</summary>
    internal bool IsInWindow
    {
        get
        {
            var camera = Root.WorldCamera;
            return camera == null || (camera.Target == null && camera.IsActiveAndEnabled);
        }
    }

    /// <summary>The pixels that the screen fills.</summary>
    internal Vector2 PixelSize
    {
        get
        {
            var camera = Root.WorldCamera;
            if (camera != null && camera.Target != null)
                return new Vector2(camera.Target.Width, camera.Target.Height);

            var window = Engine.Current.Window;
            return new Vector2(window.Width, window.Height);
        }
    }

    /// <summary>Fills the window or the camera's view; called once a frame.</summary>
    internal void Fit()
    {
        if (!IsRoot)
            return;

        if (_wasInWindow != IsInWindow)
        {
            _wasInWindow = IsInWindow;
            Engine.Current.Ui.MarkOrderChanged();
        }

        var pixels = PixelSize;
        if (pixels.X <= 0 || pixels.Y <= 0)
            return;

        var scaler = GetComponent<CanvasScaler>();
        if (scaler != null && scaler.IsActive())
            ScaleFactor = scaler.GetScale(pixels);

        var rect = UIRect;
        rect.SizeDelta = pixels / _scaleFactor;
        if (WorldCamera == null)
        {
            Place(rect, new Vector3(rect.Pivot * pixels, 0), Quaternion.Identity, _scaleFactor);
            return;
        }

        var top = WorldCamera.ViewportToWorldPoint(new Vector3(0, 1, PlaneDistance));
        var height = Vector3.Distance(top, WorldCamera.ViewportToWorldPoint(new Vector3(0, 0, PlaneDistance)));
        Place(rect, WorldCamera.ViewportToWorldPoint(new Vector3(rect.Pivot, PlaneDistance)),
            WorldCamera.Transform.Rotation, height / pixels.Y * _scaleFactor);
    }

    private void Place(UIRect rect, Vector3 position, Quaternion rotation, float scale)
    {
        // Writing a place marks all below as moved, and reading it back gives other last digits.
        var place = (position, rotation, scale, rect.MoveCount);
        if (place == _place)
            return;

        rect.Position = position;
        rect.Rotation = rotation;
        rect.LocalScale = new Vector3(scale) / (rect.Parent == null ? Vector3.One : rect.Parent.WorldScale);
        _place = place with { MoveCount = rect.MoveCount };
    }
}
