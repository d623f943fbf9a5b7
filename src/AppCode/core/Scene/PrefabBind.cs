/// <summary>Adds an instance of a template as a child when it is first enabled.</summary>
public sealed class PrefabBind : Component
{
    public SceneObject? template;

    private SceneObject? _copy;

    protected override void OnEnabled()
    {
        if (_copy != null || template == null)
            return;

        _copy = template.Instantiate();
        var copy = _copy.Transform;
        copy.SetParent(Transform);
        copy.LocalPosition = Vector3.Zero;
        copy.LocalScale = Vector3.One;
        copy.LocalRotation = Quaternion.Identity;
    }
}
