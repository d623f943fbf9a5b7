namespace Platform;

/// <summary>Decides whether the pointer hits the graphic on its object, or those below it.</summary>
public interface IHitFilter
{
    /// <param name="screenPoint">Window pixels from the lower left corner.</param>
    /// <param name="camera">The camera that sees the screen, or none.</param>
    bool AcceptsHit(Vector2 screenPoint, Camera? camera);
}
