namespace Artwork;

/// <summary>A part of a person in a portrait, as a distance field.</summary>
/// <remarks>The origin is the center of the head, which is about 2 high. y points up, and z out of the face.</remarks>
internal abstract class BodyPart
{
    /// <summary>The strength of the sun's reflection, from 0 to 1.</summary>
    public abstract float Shine { get; }

    public abstract float DistanceTo(Vector3 point);

    public abstract Vector3 ColorAt(Vector3 point);
}
