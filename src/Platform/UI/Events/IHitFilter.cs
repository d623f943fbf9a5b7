namespace Platform;

/// <summary>Decides whether the pointer can hit the graphics of its object and below it.</summary>
public interface IHitFilter
{
    /// <param name="screenPoint">In window pixels from the lower left corner.</param>
    /// <param name="camera">The camera that displays the canvas, or null.</param>
    bool AcceptsHit(Vector2 screenPoint, Camera? camera);
}
