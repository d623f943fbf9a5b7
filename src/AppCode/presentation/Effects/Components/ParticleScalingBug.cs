/// <summary>Sets its object's local scale to the square root of (the parent's world scale × <see cref="orgScale"/>).</summary>
public sealed class ParticleScalingBug : Component, IBeforeDrawListener
{
    public Vector3 orgScale = Vector3.One;

    void IBeforeDrawListener.OnBeforeDraw(Camera camera)
    {
        if (Transform.Parent is not Transform parent)
            return;

        // Mirrored objects have negative scales, which have no square root.
        Transform.LocalScale = Vector3.SquareRoot(Vector3.Abs(parent.WorldScale * orgScale));
    }
}
