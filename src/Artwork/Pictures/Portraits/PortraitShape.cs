namespace Artwork;

/// <summary>A part of a person in a portrait, as a distance field.</summary>
/// <remarks>
/// The origin is the center of the head, which is about 2 high. y points up, and z out of the face. Symmetric shapes are only defined
/// for positive x, so their functions expect a point that is mirrored to that side.
/// </remarks>
internal abstract class PortraitShape
{
    /// <summary>The strength of the sun's reflection, from 0 to 1.</summary>
    public abstract float Shine { get; }

    public abstract float GetDistance(Vector3 point);

    public abstract Vector3 GetColor(Vector3 point);
}
