namespace Platform;

/// <summary>A graphic under the pointer.</summary>
/// <param name="Camera">The camera that sees it; none for screens without one.</param>
public readonly record struct Hit(SceneObject? SceneObject, Canvas? Canvas, Camera? Camera);
