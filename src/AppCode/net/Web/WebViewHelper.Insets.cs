/*
 * Positions the web view, either from given pixel distances or by measuring the UI rectangle
 * against its canvas. SetOrientation does the latter through FindInsets, which scales canvas units
 * to pixels with PixelsPerUnit. Without a view, both setters do nothing.
 */
namespace WebView;

public sealed partial class WebViewHelper
{
    /// <summary>Sets the view's distances from the window's edges, in pixels.</summary>
    public void SetInsets(int top, int left, int bottom, int right)
    {
        if (_view != null)
            _view.Insets = new Insets(top, left, bottom, right);
    }

    /// <summary>Updates the view's position after the screen was rotated.</summary>
    public void SetOrientation(bool portrait)
    {
        if (_view == null || _isPortrait == portrait)
            return;

        _isPortrait = portrait;
        _view.Insets = FindInsets(_uiRect!);
        Hide();
        Show();
    }

    private Insets FindInsets(UIRect rect)
    {
        var canvas = SceneObject.GetInParents<Canvas>();
        if (canvas == null)
            throw new InvalidOperationException($"{Name} is not on a canvas.");

        var outer = canvas.UIRect.Rect;
        var inner = rect.GetBoundsIn(canvas.UIRect);
        var scale = PixelsPerUnit(outer);
        // Y grows upward, so the top inset uses YMax. At scale 2, a rectangle starting 50 units
        // from the canvas's left edge gets a left inset of 100.
        return new Insets(
            Numbers.Truncate((outer.YMax - inner.YMax) * scale),
            Numbers.Truncate((inner.x - outer.x) * scale),
            Numbers.Truncate((inner.y - outer.y) * scale),
            Numbers.Truncate((outer.XMax - inner.XMax) * scale));
    }

    private float PixelsPerUnit(Rect canvas)
    {
        var scaler = SceneObject.GetInParents<CanvasScaler>();
        if (scaler == null)
            return 1;

        var window = Engine.Current.Window;
        // With Match 0, 1000 units across a 2000-pixel window give 2; any other value uses the
        // heights.
        return scaler.Match == 0 ? window.Width / canvas.width : window.Height / canvas.height;
    }
}
