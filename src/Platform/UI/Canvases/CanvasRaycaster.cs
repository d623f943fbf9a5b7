namespace Platform;

/// <summary>Enables pointer events for the canvas on the same object.</summary>
public sealed class CanvasRaycaster : UIComponent;
