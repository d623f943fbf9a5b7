using SharpGLTF.Schema2;
using SharpGLTF.Validation;

namespace Platform;

/// <summary>
/// glTF's binary form, .glb. Its space is right-handed: x is mirrored, so that figures look along +z as they do here.
/// </summary>
internal static class ModelFormat
{
    private static readonly ReadSettings s_settings = new() { Validation = ValidationMode.TryFix };

    public static AssetDraft Decode(AssetSource source)
    {
        var file = ModelRoot.ParseGLB(source.Bytes, s_settings);
        var nodes = (file.DefaultScene ?? file.LogicalScenes[0]).VisualChildren.SelectMany(Node.Flatten).ToArray();
        var places = nodes.Select(static (node, place) => (node, place)).ToDictionary(static pair => pair.node, static pair => pair.place);
        var meshes = Array.ConvertAll(nodes, static node => node.Mesh == null ? null : ModelMesh.Read(node.Mesh, node.Skin));
        var clips = file.LogicalAnimations.Select(animation => ModelClip.Read(animation, nodes)).ToArray();
        var materials = file.LogicalMaterials.Select(static material => new ModelMaterial(material)).ToArray();
        return new AssetDraft(Build);

        EngineObject Build(IAssetFinder others)
        {
            var built = Array.ConvertAll(materials, material => material.Build(others));
            return new Model([.. nodes.Select((node, place) => new ModelNode(
                NameOf(node),
                node.VisualParent == null ? -1 : places[node.VisualParent],
                ToPose(node.LocalTransform),
                meshes[place],
                node.Mesh == null ? [] : [.. node.Mesh.Primitives.Select(MaterialOf)],
                node.Skin == null ? [] : [.. node.Skin.Joints.Select(joint => places[joint])]))], clips);

            Material? MaterialOf(MeshPrimitive part) => part.Material == null ? null : built[part.Material.LogicalIndex];
        }
    }

    /// <summary>Clips find what they move by its name, so everything has one.</summary>
    public static string NameOf(Node node) => string.IsNullOrEmpty(node.Name) ? $"node{node.LogicalIndex}" : node.Name;

    public static Vector3 Mirror(Vector3 place) => place with { X = -place.X };

    public static Quaternion Mirror(Quaternion turn) => new(turn.X, -turn.Y, -turn.Z, turn.W);

    public static Matrix4x4 Mirror(in Matrix4x4 matrix)
    {
        var mirror = Matrix4x4.CreateScale(-1, 1, 1);
        return mirror * matrix * mirror;
    }

    private static Pose ToPose(SharpGLTF.Transforms.AffineTransform place)
    {
        var parts = place.GetDecomposed();
        return new Pose(Mirror(parts.Translation), Mirror(parts.Rotation), parts.Scale);
    }
}
