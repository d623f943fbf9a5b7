namespace Platform;

/// <summary>
/// What a .glb file holds. A template's object gets all of it by "model": "boss.glb". Elsewhere "boss.glb/walk" names one mesh or clip,
/// and "boss.glb" the first.
/// </summary>
public sealed class Model : Asset
{
    private readonly ModelNode[] _nodes;

    internal Model(ModelNode[] nodes, AnimationClip[] clips)
    {
        _nodes = nodes;
        Clips = clips;
        Meshes = [.. nodes.Select(static node => node.Mesh).OfType<Mesh>()];
    }

    public IReadOnlyList<Mesh> Meshes { get; }

    public IReadOnlyList<AnimationClip> Clips { get; }

    /// <summary>Whether models have parts of the kind.</summary>
    internal static bool HasParts(Type? type) => type == typeof(Mesh) || type == typeof(AnimationClip);

    /// <summary>A mesh or clip by its name; the first of them for an empty one.</summary>
    internal EngineObject? FindPart(string name, Type type)
    {
        IReadOnlyList<EngineObject> parts = type == typeof(Mesh) ? Meshes : Clips;
        return parts.FirstOrDefault(part => name.Length == 0 || part.Name == name);
    }

    /// <summary>Builds the model's objects below a template's.</summary>
    internal void Build(Transform root)
    {
        var made = new Transform[_nodes.Length];
        for (var i = 0; i < made.Length; i++)
        {
            var node = _nodes[i];
            made[i] = new Transform { Pose = node.Pose };
            _ = new SceneObject(node.Name, made[i], isTemplate: true);
            made[i].SetParent(node.Parent < 0 ? root : made[node.Parent], keepWorldPlace: false);
        }

        for (var i = 0; i < made.Length; i++)
        {
            var node = _nodes[i];
            if (node.Mesh == null)
                continue;

            Renderer renderer = node.Bones.Length == 0
                ? new MeshRenderer { Mesh = node.Mesh }
                : new SkinnedRenderer { Mesh = node.Mesh, Bones = Array.ConvertAll(node.Bones, bone => made[bone]) };
            renderer.SharedMaterials = node.Materials;
            made[i].SceneObject.Add(renderer);
        }
    }

    protected override void OnDestroyed()
    {
        foreach (var mesh in Meshes)
            mesh.DestroyNow();
    }
}
