namespace Platform;

/// <summary>Base class of components that a canvas draws.</summary>
public abstract class CanvasItem : UIComponent
{
    /// <summary>The nearest enabled canvas on the object or its parents, or null.</summary>
    public Canvas? Canvas => UISystem.FindCanvas(Transform);

    /// <summary>Multiplied with the vertex colors. Changing it doesn't rebuild the triangles.</summary>
    public Color Tint
    {
        get;
        set
        {
            if (TrySetField(ref field, value))
                MarkShapeChanged();
        }
    }
        = Color.White;

    /// <summary>The element's triangles, with one shape per material.</summary>
    internal List<CanvasShape> Shapes { get; } = [];

    protected internal override void OnEnabled() => UISystem.MarkTreeChanged(Transform);

    protected internal override void OnDisabled() => UISystem.MarkTreeChanged(Transform);

    /// <summary>Notifies the canvas that triangles or materials have changed.</summary>
    private protected void MarkShapeChanged()
    {
        if (IsRunning && Canvas is Canvas canvas)
            canvas.MarkMeshStale();
    }
}
