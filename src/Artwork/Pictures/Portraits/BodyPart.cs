namespace Artwork;

/// <summary>
/// A part of a portrait's figure. The head's middle is the origin, its half height about 1; y is up and z leads out of the face.
/// </summary>
internal abstract class BodyPart
{
    /// <summary>0 to 1: how clearly it mirrors the sun.</summary>
    public abstract float Shine { get; }

    public abstract float DistanceTo(Vector3 point);

    public abstract Vector3 ColorAt(Vector3 point);
}
