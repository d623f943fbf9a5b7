namespace Artwork;

/// <summary>
/// A part of a portrait's figure. The head's middle is the origin, its half height about 1; y is up and z leads out of the face.
/// </summary>
internal abstract class BodyPart
{
    /// <summary>0 to 1: how much it shines.</summary>
    public virtual float ShineAt(Vector3 point) => 0;

    public abstract float DistanceTo(Vector3 point);

    public abstract Vector3 ColorAt(Vector3 point);
}
