namespace Platform;

public sealed partial class SceneObject
{
    /// <summary>
    /// Creates a copy of the object and everything below it. References within the tree point to the copies; assets are shared.
    /// </summary>
    /// <param name="name">Null appends "(Clone)" to the original name.</param>
    /// <param name="parent">Null for the root of the active scene.</param>
    /// <param name="keepWorldPosition">
    /// Whether the original's local position, rotation and scale become the copy's world ones. Otherwise, they are relative to the parent.
    /// </param>
    public SceneObject Instantiate(string? name = null, Transform? parent = null, bool keepWorldPosition = false)
    {
        var copy = TreeCopier.Copy(this);
        copy.Name = name ?? Name + "(Clone)";
        if (parent != null)
            copy.Transform.SetParent(parent, keepWorldPosition);
        if (parent == null || !parent.SceneObject.IsTemplate)
            copy.Awaken();
        return copy;
    }
}
