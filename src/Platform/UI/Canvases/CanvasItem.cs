namespace Platform;

/// <summary>Base of the components that a canvas draws.</summary>
public abstract class CanvasItem : UIComponent
{
    /// <summary>The nearest canvas around the element, or none.</summary>
    public Canvas? Canvas => UiSystem.FindCanvas(Transform);

    /// <summary>A colour over the whole element that costs no new triangles.</summary>
    public Color Tint
    {
        get;
        set
        {
            if (TrySet(ref field, value))
                MarkShapeChanged();
        }
    }
        = Color.White;

    /// <summary>The element's triangles, one shape for each material.</summary>
    internal List<CanvasShape> Shapes { get; } = [];

    protected internal override void OnEnabled() => UiSystem.MarkTreeChanged(Transform);

    protected internal override void OnDisabled() => UiSystem.MarkTreeChanged(Transform);

    /// <summary>Lets the canvas take over changed triangles or looks.</summary>
    private protected void MarkShapeChanged()
    {
        if (IsRunning && Canvas is Canvas canvas)
            canvas.MarkChanged();
    }
}
