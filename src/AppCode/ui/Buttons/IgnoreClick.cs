/// <summary>Lets the pointer through to what lies below the graphic.</summary>
public sealed class IgnoreClick : Component, IHitFilter
{
    public bool AcceptsHit(Vector2 screenPoint, Camera? camera) => false;
}
