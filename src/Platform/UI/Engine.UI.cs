namespace Platform;

public sealed partial class Engine
{
    /// <summary>The user interface: canvases, layout and pointer events.</summary>
    public UISystem UI { get; }
}
