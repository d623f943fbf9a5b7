namespace Platform;

public sealed partial class UiSystem : IScreens
{
    private readonly CanvasDrawer _drawer;

    void IScreens.Collect(Camera camera, DrawQueue queue)
    {
        foreach (var canvas in _canvases)
        {
            if (canvas.Batches.Count > 0 && canvas.Root.WorldCamera == camera)
                queue.Add(canvas, canvas.SortingLayer, canvas.SortingOrder, canvas.Root.PlaneDistance);
        }
    }

    void IScreens.DrawOver(RenderTexture picture)
    {
        foreach (var canvas in _canvases)
        {
            if (canvas.Root.WorldCamera == null)
                Draw(canvas, picture, smoothed: false);
        }
    }

    internal void Draw(Canvas canvas, RenderTexture target, bool smoothed) =>
        _drawer.Draw(canvas.Batches, canvas.PixelSize, target, smoothed);
}
