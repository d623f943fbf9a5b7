namespace Platform;

/// <summary>Cuts off what reaches out of the object's rectangle, for all below it.</summary>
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
