namespace Platform;

/// <summary>
/// The contents of a .glb file. A template adds all of them to an object with "model": "boss.glb". Elsewhere, "boss.glb/walk" is a single
/// mesh or clip, and "boss.glb" is the first mesh or clip.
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

    internal static bool CanContain(Type? assetType) => assetType == typeof(Mesh) || assetType == typeof(AnimationClip);

    /// <summary>Finds a mesh or clip by name. An empty name finds the first.</summary>
    internal EngineObject? FindAsset(string name, Type type)
    {
        IReadOnlyList<EngineObject> assets = type == typeof(Mesh) ? Meshes : Clips;
        return assets.FirstOrDefault(asset => name.Length == 0 || asset.Name == name);
    }

    /// <summary>Creates the model's objects below a template's object.</summary>
    internal void CreateObjects(Transform parent)
    {
        var transforms = new Transform[_nodes.Length];
        for (var i = 0; i < transforms.Length; i++)
        {
            var node = _nodes[i];
            transforms[i] = new Transform { LocalPose = node.Pose };
            _ = new SceneObject(node.Name, transforms[i], isTemplate: true);
            transforms[i].SetParent(node.ParentIndex < 0 ? parent : transforms[node.ParentIndex], keepWorldPosition: false);
        }

        for (var i = 0; i < transforms.Length; i++)
        {
            var node = _nodes[i];
            if (node.Mesh == null)
                continue;

            Renderer renderer = node.BoneNodeIndices.Length == 0
                ? new MeshRenderer { Mesh = node.Mesh }
                : new SkinnedRenderer { Mesh = node.Mesh, Bones = Array.ConvertAll(node.BoneNodeIndices, bone => transforms[bone]) };
            renderer.SharedMaterials = node.Materials;
            transforms[i].SceneObject.Add(renderer);
        }
    }

    protected override void OnDestroyed()
    {
        foreach (var mesh in Meshes)
            mesh.DestroyNow();
    }
}

/// <summary>An object of a model. Parents come before their children.</summary>
/// <param name="ParentIndex">Index of the parent node, or -1.</param>
/// <param name="BoneNodeIndices">Indices of the nodes that are the mesh's bones. Empty for meshes without bones.</param>
internal sealed record ModelNode(string Name, int ParentIndex, Pose Pose, Mesh? Mesh, Material?[] Materials, int[] BoneNodeIndices);
