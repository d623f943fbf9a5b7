/*
 * Converts a .glb file to a model in two steps. Decode parses it and prepares meshes, clips and
 * materials without needing other assets. Build then creates the materials with the asset finder
 * and joins everything into a list of nodes, which refer to each other by their position in that
 * list. Whatever holds a position or rotation has to go through a Mirror overload, or parts of the
 * model would no longer fit together.
 */
using SharpGLTF.Schema2;
using SharpGLTF.Validation;

namespace Platform;

/// <summary>
/// Binary glTF (.glb). Its space is right-handed. Mirroring x makes it left-handed, and characters still face +z.
/// </summary>
internal static class ModelFormat
{
    private static readonly ReadSettings s_readSettings = new() { Validation = ValidationMode.TryFix };

    public static DecodedAsset Decode(AssetSource source)
    {
        var file = ModelRoot.ParseGLB(source.Bytes, s_readSettings);
        // Uses the first scene if the file names no default. Flattening puts parents before their
        // children.
        var nodes = (file.DefaultScene ?? file.LogicalScenes[0]).VisualChildren.SelectMany(Node.Flatten).ToArray();
        // These are positions in the flattened array, which can differ from the LogicalIndex of a
        // node in the file.
        var indices = nodes.Select(static (node, index) => (node, index)).ToDictionary(static pair => pair.node, static pair => pair.index);
        // Nodes without a mesh keep a null, so that meshes[index] belongs to nodes[index].
        var meshes = Array.ConvertAll(nodes, static node => node.Mesh == null ? null : ModelMeshReader.Read(node.Mesh, node.Skin));
        var clips = file.LogicalAnimations.Select(animation => ModelAnimationReader.Read(animation, nodes)).ToArray();
        var materials = file.LogicalMaterials.Select(static material => new ModelMaterial(material)).ToArray();
        return new DecodedAsset(Build);

        EngineObject Build(IAssetFinder assets)
        {
            // Each material is built once, in file order, so primitives share it and find it by
            // LogicalIndex.
            var builtMaterials = Array.ConvertAll(materials, material => material.Build(assets));
            return new Model([.. nodes.Select((node, index) => new ModelNode(
                GetName(node),
                node.VisualParent == null ? -1 : indices[node.VisualParent],
                ToPose(node.LocalTransform),
                meshes[index],
                node.Mesh == null ? [] : [.. node.Mesh.Primitives.Select(MaterialOf)],
                node.Skin == null ? [] : [.. node.Skin.Joints.Select(joint => indices[joint])]))], clips);

            Material? MaterialOf(MeshPrimitive primitive) => primitive.Material == null ? null : builtMaterials[primitive.Material.LogicalIndex];
        }
    }

    /// <summary>Nodes without a name get one, since clips find nodes by their names.</summary>
    public static string GetName(Node node) => string.IsNullOrEmpty(node.Name) ? $"node{node.LogicalIndex}" : node.Name;

    public static Vector3 Mirror(Vector3 position) => position with { X = -position.X };

    /// <summary>
    /// Mirroring x keeps turns around x and reverses those around y and z: 90 degrees around y
    /// become -90.
    /// </summary>
    public static Quaternion Mirror(Quaternion rotation) => new(rotation.X, -rotation.Y, -rotation.Z, rotation.W);

    public static Matrix4x4 Mirror(in Matrix4x4 matrix)
    {
        // Mirrors before and after the matrix, since both its input and its output are in mirrored
        // space. The identity stays the identity.
        var mirror = Matrix4x4.CreateScale(-1, 1, 1);
        return mirror * matrix * mirror;
    }

    private static Pose ToPose(SharpGLTF.Transforms.AffineTransform transform)
    {
        var decomposed = transform.GetDecomposed();
        // The scale is a factor along each axis, which mirroring doesn't change.
        return new Pose(Mirror(decomposed.Translation), Mirror(decomposed.Rotation), decomposed.Scale);
    }
}
