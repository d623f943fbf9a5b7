namespace Artwork;

/// <summary>A joint of a figure, which moves all that hangs on it.</summary>
/// <param name="place">Where it is while the figure rests, in the figure's space.</param>
internal sealed class Bone(string name, int index, Bone? parent, Vector3 place)
{
    public string Name => name;

    /// <summary>The place in the figure's list; parents come first.</summary>
    public int Index => index;

    public Bone? Parent => parent;

    public Vector3 Place => place;

    /// <summary>From the parent's joint to this one.</summary>
    public Vector3 Offset => parent == null ? place : place - parent.Place;
}
