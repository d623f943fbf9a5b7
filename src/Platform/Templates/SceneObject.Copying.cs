namespace Platform;

public sealed partial class SceneObject
{
    /// <summary>
    /// Makes a living copy of the object with all below it. References inside the tree lead into the copy; assets are shared.
    /// </summary>
    /// <param name="name">None adds "(Clone)" to the original's.</param>
    /// <param name="parent">None is the root of the active scene.</param>
    /// <param name="keepWorldPlace">Whether the original's local place counts as one in the world.</param>
    public SceneObject Instantiate(string? name = null, Transform? parent = null, bool keepWorldPlace = false)
    {
        var copy = TreeCopier.Copy(this);
        copy.Name = name ?? Name + "(Clone)";
        if (parent != null)
            copy.Transform.SetParent(parent, keepWorldPlace);
        if (parent == null || !parent.SceneObject.IsTemplate)
            copy.Awaken();
        return copy;
    }
}
