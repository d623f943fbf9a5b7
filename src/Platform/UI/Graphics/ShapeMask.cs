namespace Platform;

/// <summary>Shows what is below it only where the graphic on the same object is; a half clear edge shows it half.</summary>
public sealed class ShapeMask : Mask
{
    /// <summary>Whether the graphic itself is seen too.</summary>
    [Saved]
    public bool ShowGraphic
    {
        get;
        set
        {
            field = value;
            if (IsRunning)
                UiSystem.MarkTreeChanged(Transform);
        }
    }
        = true;
}
