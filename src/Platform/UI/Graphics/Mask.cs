namespace Platform;

/// <summary>Clips all descendants to the object's rectangle, except canvases with their own sorting.</summary>
public class Mask : UIComponent
{
    protected internal override void OnEnabled() => UiSystem.MarkTreeChanged(Transform);

    protected internal override void OnDisabled() => UiSystem.MarkTreeChanged(Transform);

    protected internal override void OnRectChanged()
    {
        if (UiSystem.FindCanvas(Transform) is Canvas canvas)
            canvas.MarkChanged();
    }
}
