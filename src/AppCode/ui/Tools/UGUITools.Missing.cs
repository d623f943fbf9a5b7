public static partial class UGUITools
{
    /// <summary>The object's component of that kind, which it gets when it has none.</summary>
    public static T AddMissingComponent<T>(SceneObject go) where T : Component, new()
    {
        var component = go.GetComponent<T>();
        return component != null ? component : go.AddComponent<T>();
    }
}
