namespace Artwork;

/// <param name="Place">The position in the bind pose.</param>
/// <param name="Other">A second bone that moves the vertex.</param>
/// <param name="Share">The weight of the second bone, from 0 to 1.</param>
/// <param name="Shade">Brightness; 1 keeps the color of the paint.</param>
internal readonly record struct BodyCorner(Vector3 Place, Bone Bone, Bone Other, float Share, Paint Paint, float Shade);
