namespace Platform;

public sealed partial class Engine
{
    /// <summary>The screens: their canvases, layout and pointer events.</summary>
    public UiSystem Ui { get; }
}
