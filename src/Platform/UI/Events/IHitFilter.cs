namespace Platform;

/// <summary>Can reject pointer hits on the graphics of its object and all descendants.</summary>
public interface IHitFilter
{
    /// <param name="screenPoint">In window pixels from the lower left corner.</param>
    /// <param name="camera">The camera that displays the canvas, or null.</param>
    bool AcceptsHit(Vector2 screenPoint, Camera? camera);
}
