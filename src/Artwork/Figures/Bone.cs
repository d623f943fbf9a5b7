namespace Artwork;

/// <summary>A joint in the skeleton of a figure.</summary>
/// <param name="place">The position in the bind pose, in the figure's space.</param>
internal sealed class Bone(string name, int index, Bone? parent, Vector3 place)
{
    public string Name => name;

    /// <summary>The index in the figure's list of bones. Parents come first.</summary>
    public int Index => index;

    public Bone? Parent => parent;

    public Vector3 Position => place;

    /// <summary>The offset from the parent's joint to this one.</summary>
    public Vector3 Offset => parent == null ? place : place - parent.Position;
}
