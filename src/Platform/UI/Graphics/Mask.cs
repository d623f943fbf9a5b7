namespace Platform;

/// <summary>Clips all descendants to the object's rectangle, except canvases with their own sorting.</summary>
public class Mask : UIComponent
{
    protected internal override void OnEnabled() => UISystem.MarkTreeChanged(Transform);

    protected internal override void OnDisabled() => UISystem.MarkTreeChanged(Transform);

    protected internal override void OnRectChanged()
    {
        if (UISystem.FindCanvas(Transform) is Canvas canvas)
            canvas.MarkMeshStale();
    }
}
