namespace Platform;

/// <summary>Shows everything below its object only where the graphic on the same object is visible, with the same transparency.</summary>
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
