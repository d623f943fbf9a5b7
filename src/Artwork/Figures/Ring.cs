namespace Artwork;

/// <summary>One cut through a round part of a body, across its length.</summary>
/// <param name="Width">Half of it, from side to side; 0 ends the part in a point.</param>
/// <param name="Depth">Half of it, from front to back; left out it is the width.</param>
/// <param name="Other">A second bone that moves the ring too, for joints.</param>
/// <param name="Left">In place of the second bone, one for each half of the ring, such as the legs below a skirt.</param>
/// <param name="Share">How much of the move is the second bone's, from 0 to 1.</param>
/// <param name="Shade">How light it is, 1 for the paint itself.</param>
internal sealed record Ring(
    Bone Bone, Vector3 Middle, float Width, float? Depth = null, Bone? Other = null, Bone? Left = null, Bone? Right = null,
    float Share = 0.5f, float Shade = 1)
{
    /// <summary>The second bone of a corner, if there is one.</summary>
    public Bone? OtherOf(Vector3 corner) => Other ?? (corner.X < Middle.X ? Left : Right);
}
