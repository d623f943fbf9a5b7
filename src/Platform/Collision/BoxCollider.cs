/*
 * Tests rays against a box in local space; changes to its shape go through SetShapeField, which
 * marks the collider as moved.
 */
namespace Platform;

/// <summary>A box that raycasts can hit.</summary>
public sealed class BoxCollider : Collider
{
    /// <summary>In local space.</summary>
    [Saved]
    public Vector3 Center
    {
        get;
        set => SetShapeField(ref field, value);
    }

    [Saved]
    public Vector3 Size
    {
        get;
        set => SetShapeField(ref field, value);
    }
        = Vector3.One;

    private protected override Bounds LocalBounds => new(Center, Vector3.Abs(Size) / 2);

    private protected override bool Raycast(Vector3 origin, Vector3 direction, out float distance)
    {
        // Negative sizes count like positive ones: (-2, 1, 1) gives half (1, 0.5, 0.5).
        // Subtracting Center from the origin puts the box around zero.
        var half = Vector3.Abs(Size) / 2;
        return new PreparedRay(origin - Center, direction).IntersectsBox(-half, half, out distance, out _) && distance >= 0;
    }
}
