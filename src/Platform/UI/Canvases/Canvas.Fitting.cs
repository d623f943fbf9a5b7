namespace Platform;

public sealed partial class Canvas
{
    private Vector2 _pixelSize;
    private (Vector3 Position, Quaternion Rotation, float Scale, int MoveCount) _place;

    /// <summary>The rectangle before it was fitted, and after; none while the canvas lies in another one.</summary>
    private (RectState Own, RectState Fitted)? _fitting;

    /// <summary>Whether the screen is seen in the window: its camera runs and does not draw into a texture.</summary>
    public bool IsInWindow
    {
        get
        {
            var camera = Root.WorldCamera;
            return camera == null || (camera.Target == null && camera.IsActiveAndEnabled);
        }
    }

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

    /// <summary>The pixels that the screen was laid out for.</summary>
    internal Vector2 PixelSize => Root._pixelSize;

    /// <summary>Fills the window or the camera's view; called once a frame.</summary>
    internal void Fit()
    {
        if (!IsRoot)
        {
            GiveBackRect();
            return;
        }

        var window = Engine.Current.Window;
        var pixels = WorldCamera != null && WorldCamera.Target is RenderTexture target && target != null
            ? new Vector2(target.Width, target.Height)
            : new Vector2(window.Width, window.Height);
        if (pixels.X <= 0 || pixels.Y <= 0)
            return;

        _pixelSize = pixels;

        var scaler = GetComponent<CanvasScaler>();
        if (scaler != null && scaler.IsActive())
            ScaleFactor = scaler.GetScale(pixels);

        var own = _fitting?.Own ?? RectState.Of(UIRect);
        Fill(UIRect, pixels);
        _fitting = (own, RectState.Of(UIRect));
    }

    private void Fill(UIRect rect, Vector2 pixels)
    {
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

    /// <summary>A part of a screen may be there before its screen is; what nobody has set since becomes its own again.</summary>
    private void GiveBackRect()
    {
        if (_fitting is not var (own, fitted))
            return;

        _fitting = null;
        _place = default;
        var rect = UIRect;
        if (rect.SizeDelta == fitted.Size)
            rect.SizeDelta = own.Size;
        if (rect.AnchoredPosition == fitted.Position)
            rect.AnchoredPosition = own.Position;
        if (rect.LocalRotation == fitted.Rotation)
            rect.LocalRotation = own.Rotation;
        if (rect.LocalScale == fitted.Scale)
            rect.LocalScale = own.Scale;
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

    private readonly record struct RectState(Vector2 Size, Vector2 Position, Quaternion Rotation, Vector3 Scale)
    {
        public static RectState Of(UIRect rect) => new(rect.SizeDelta, rect.AnchoredPosition, rect.LocalRotation, rect.LocalScale);
    }
}
