/// <summary>When first enabled, adds an instance of the template as a child of this object.</summary>
public sealed class PrefabBind : Component
{
    public SceneObject? template;

    private SceneObject? _instance;

    protected override void OnEnabled()
    {
        if (_instance != null || template == null)
            return;

        _instance = template.Instantiate();
        var copy = _instance.Transform;
        copy.SetParent(Transform);
        copy.LocalPosition = Vector3.Zero;
        copy.LocalScale = Vector3.One;
        copy.LocalRotation = Quaternion.Identity;
    }
}
