/// <summary>Puts one copy of a template below its object when it is first enabled.</summary>
public sealed class PrefabBind : Component
{
    public SceneObject? template;

    private SceneObject? create_go;

    protected override void OnEnabled()
    {
        if (create_go != null || template == null)
            return;

        create_go = template.Instantiate();
        var copy = create_go.Transform;
        copy.SetParent(Transform);
        copy.LocalPosition = Vector3.Zero;
        copy.LocalScale = Vector3.One;
        copy.LocalRotation = Quaternion.Identity;
    }
}
