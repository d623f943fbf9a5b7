namespace Artwork;

/// <param name="Place">While the figure rests.</param>
/// <param name="Other">A second bone that moves the corner too.</param>
/// <param name="Share">How much of the move is the second bone's, from 0 to 1.</param>
/// <param name="Shade">How light it is, 1 for the paint itself.</param>
internal readonly record struct BodyCorner(Vector3 Place, Bone Bone, Bone Other, float Share, Paint Paint, float Shade);
