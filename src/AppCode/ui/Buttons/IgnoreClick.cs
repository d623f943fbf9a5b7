/// <summary>Excludes its graphic from hit tests so that the pointer reaches what is behind it.</summary>
public sealed class IgnoreClick : Component, IHitFilter
{
    public bool AcceptsHit(Vector2 screenPoint, Camera? camera) => false;
}
