namespace Platform;

/// <summary>Masks the descendants of its object with the shape and transparency of the graphic on the same object.</summary>
public sealed class ShapeMask : Mask
{
    /// <summary>Whether the graphic itself is visible, too.</summary>
    [Saved]
    public bool ShowGraphic
    {
        get;
        set
        {
            field = value;
            if (IsRunning)
                UISystem.MarkTreeChanged(Transform);
        }
    }
        = true;
}
