/// <summary>Lets its object grow less than the one above: by the square root of its size.</summary>
public sealed class ParticleScalingBug : Component, IBeforeDrawing
{
    public Vector3 orgScale = Vector3.One;

    void IBeforeDrawing.BeforeDrawing(Camera camera)
    {
        if (Transform.Parent is not Transform parent)
            return;

        // Mirrored objects have negative sizes.
        Transform.LocalScale = Vector3.SquareRoot(Vector3.Abs(parent.WorldScale * orgScale));
    }
}
