namespace Artwork;

/// <summary>A joint in the skeleton of a figure.</summary>
/// <param name="position">The position in the bind pose, in the figure's space.</param>
internal sealed class Bone(string name, int index, Bone? parent, Vector3 position)
{
    public string Name => name;

    /// <summary>The index in the figure's list of bones. Parents come first.</summary>
    public int Index => index;

    public Bone? Parent => parent;

    public Vector3 Position => position;

    /// <summary>The offset from the parent's joint to this one.</summary>
    public Vector3 Offset => parent == null ? position : position - parent.Position;
}
