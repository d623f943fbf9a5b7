/// <summary>Lets the pointer pass through the graphics of its object and of all descendants.</summary>
public sealed class IgnoreClick : Component, IHitFilter
{
    public bool AcceptsHit(Vector2 screenPoint, Camera? camera) => false;
}
