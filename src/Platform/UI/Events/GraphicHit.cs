namespace Platform;

/// <summary>A graphic under the pointer.</summary>
/// <param name="Camera">The camera that displays the canvas; null for a canvas without one.</param>
public readonly record struct GraphicHit(SceneObject? SceneObject, Canvas? Canvas, Camera? Camera);
