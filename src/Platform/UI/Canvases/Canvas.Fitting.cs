namespace Platform;

public sealed partial class Canvas
{
    private Vector2 _pixelSize;
    private (Vector3 Position, Quaternion Rotation, float Scale, int MoveCount) _lastPlacement;

    /// <summary>The rectangle before and after it was fitted; null for an inner canvas.</summary>
    private (RectState Own, RectState Fitted)? _fitting;

    /// <summary>Whether the canvas appears in the window: its camera, if any, is enabled and doesn't draw into a texture.</summary>
    public bool IsInWindow
    {
        get
        {
            var camera = Root.WorldCamera;
            return camera == null || (camera.Target == null && camera.IsActiveAndEnabled);
        }
    }

    /// <summary>Transforms world positions to window pixels from the lower left corner.</summary>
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

    /// <summary>Size in pixels for which the canvas was laid out.</summary>
    internal Vector2 PixelSize => Root._pixelSize;

    /// <summary>Fits the canvas to the window or to its camera's view. Called once per frame.</summary>
    internal void Fit()
    {
        if (!IsRoot)
        {
            RestoreRect();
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

    /// <summary>
    /// Restores the rectangle of a canvas that was a root and is now inside another canvas. Values that were set since then are kept.
    /// </summary>
    private void RestoreRect()
    {
        if (_fitting is not var (own, fitted))
            return;

        _fitting = null;
        _lastPlacement = default;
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
        // Setting the transform marks all children as moved, so it is only set after a change. Reading it back would add rounding errors.
        var placement = (position, rotation, scale, rect.MoveCount);
        if (placement == _lastPlacement)
            return;

        rect.Position = position;
        rect.Rotation = rotation;
        rect.LocalScale = new Vector3(scale) / (rect.Parent == null ? Vector3.One : rect.Parent.WorldScale);
        _lastPlacement = placement with { MoveCount = rect.MoveCount };
    }

    private readonly record struct RectState(Vector2 Size, Vector2 Position, Quaternion Rotation, Vector3 Scale)
    {
        public static RectState Of(UIRect rect) => new(rect.SizeDelta, rect.AnchoredPosition, rect.LocalRotation, rect.LocalScale);
    }
}
