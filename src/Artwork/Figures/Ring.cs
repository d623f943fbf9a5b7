namespace Artwork;

/// <summary>A cross section of a tube.</summary>
/// <param name="HalfWidth">Half the size from side to side; 0 ends the tube in a point.</param>
/// <param name="HalfDepth">Half the size from front to back. The default is <paramref name="HalfWidth"/>.</param>
/// <param name="OtherBone">A second bone that moves the ring, for joints.</param>
/// <param name="LeftBone">A second bone that only moves the left half of the ring, as with the legs below a skirt.</param>
/// <param name="Weight">The weight of the second bone, from 0 to 1.</param>
/// <param name="Shade">Brightness; 1 keeps the color of the paint.</param>
internal sealed record Ring(
    Bone Bone, Vector3 Center, float HalfWidth, float? HalfDepth = null, Bone? OtherBone = null, Bone? LeftBone = null,
    Bone? RightBone = null, float Weight = 0.5f, float Shade = 1)
{
    /// <summary>The second bone of a vertex, or null.</summary>
    public Bone? GetOtherBone(Vector3 position) => OtherBone ?? (position.X < Center.X ? LeftBone : RightBone);
}
