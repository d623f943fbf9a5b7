/*
 * Turns a built figure into the bytes of a binary glTF file. Write creates the mesh node first
 * and, if bones are wanted, adds the joint nodes, the skin and one animation per clip. Vertices
 * refer to joints by Bone.Index, so joints, skin and weights must keep the order of Figure.Bones.
 * Positions, normals, bone offsets and rotations all pass through Mirror, and leaving one out
 * would tear the body from its skeleton.
 */
using System.Runtime.InteropServices;
using System.Text.Json.Nodes;
using SharpGLTF.Memory;
using SharpGLTF.Schema2;

namespace Artwork;

/// <summary>Writes figures as .glb files with bones and clips.</summary>
/// <remarks>These files are right-handed, so x is mirrored. The game mirrors it back.</remarks>
internal static class GlbWriter
{
    private const int FramesPerSecond = 24;

    /// <param name="material">The name of the material, which must be in the same bundle.</param>
    /// <param name="includeBones">Also includes the clips. Without bones, the figure stays in the bind pose.</param>
    /// <param name="useCoarseMesh">Whether to write the simplified mesh for distant figures.</param>
    public static byte[] Write(Figure figure, string material, bool includeBones, bool useCoarseMesh = false)
    {
        var file = ModelRoot.CreateModel();
        var scene = file.UseScene(0);
        var body = scene.CreateNode("skin");
        // Coarse triangles index the same vertices, so the simplified file differs in its index
        // buffer and still holds the full vertex list.
        body.Mesh = WriteBody(file, figure, includeBones, useCoarseMesh ? figure.GetCoarseTriangles() : figure.Body.Triangles);
        body.Mesh.Primitives[0].Material = file.CreateMaterial(material);
        if (includeBones)
            WriteBones(file, figure, scene, body);

        using var stream = new MemoryStream();
        file.WriteGLB(stream);
        return stream.ToArray();
    }

    /// <summary>
    /// Needs at least one vertex in the body, since Max throws on an empty list.
    /// </summary>
    private static void WriteBones(ModelRoot file, Figure figure, SharpGLTF.Schema2.Scene scene, Node body)
    {
        var joints = new Node[figure.Bones.Count];
        foreach (var bone in figure.Bones)
        {
            // A parent's node must exist before its children's. AddBone numbers bones in the order
            // they are added, so a parent comes first.
            joints[bone.Index] = bone.Parent == null ? scene.CreateNode(bone.Name) : joints[bone.Parent.Index].CreateNode(bone.Name);
            joints[bone.Index].LocalMatrix = Matrix4x4.CreateTranslation(Mirror(bone.Offset));
        }

        // The bones of a skin need a common ancestor. Bones that only hold objects are separate and come last, so leave them out.
        var count = 1 + figure.Body.Vertices.Max(static vertex => Math.Max(vertex.Bone.Index, vertex.OtherBone.Index));
        var skin = file.CreateSkin("skin");
        // The bind pose has no rotations, so moving a vertex by minus the bone's position is the
        // whole inverse bind matrix.
        skin.BindJoints(
            [.. figure.Bones.Take(count).Select(bone => (joints[bone.Index], Matrix4x4.CreateTranslation(-Mirror(bone.Position))))]);
        body.Skin = skin;
        foreach (var clip in figure.Clips)
            WriteClip(file.CreateAnimation(clip.Name), clip, figure, joints);
    }

    private static SharpGLTF.Schema2.Mesh WriteBody(ModelRoot file, Figure figure, bool includeBones, IReadOnlyList<int> triangles)
    {
        var vertices = figure.Body.Vertices;
        var positions = vertices.Select(static vertex => vertex.Position).ToArray();
        var mesh = file.CreateMesh("body");
        var primitive = mesh.CreatePrimitive();
        Write(primitive, "POSITION", DimensionType.VEC3, Array.ConvertAll(positions, Mirror));
        // The normals come from the full triangle list even for the coarse mesh, so distant
        // figures keep the shading of the detailed body.
        Write(primitive, "NORMAL", DimensionType.VEC3, Array.ConvertAll(figure.Body.GetNormals(positions), Mirror));
        Write(primitive, "COLOR_0", DimensionType.VEC4, vertices.Select(static vertex => new Vector4(new Vector3(vertex.Shade), 1)));
        Write(primitive, "TEXCOORD_0", DimensionType.VEC2, vertices.Select(static vertex => Palette.GetUv(vertex.Paint)));
        if (includeBones)
            WriteBoneWeights(primitive, vertices);

        // Mirroring reverses the winding order of the triangles, so restore it.
        var mirrored = triangles.Chunk(3).SelectMany(static vertices => new[] { vertices[0], vertices[2], vertices[1] }).ToArray();
        var view = file.UseBufferView(ToBytes(mirrored), 0, null, 0, BufferMode.ELEMENT_ARRAY_BUFFER);
        var indices = file.CreateAccessor();
        indices.SetIndexData(view, 0, mirrored.Length, IndexEncodingType.UNSIGNED_INT);
        primitive.SetIndexAccessor(indices);
        return mesh;
    }

    private static void WriteBoneWeights(MeshPrimitive primitive, IReadOnlyList<SkinnedVertex> vertices)
    {
        // glTF stores four joints per vertex, but a vertex here has at most two bones. A weight of
        // 0.4 gives the weights 0.6, 0.4, 0, 0, and slots without weight name joint 0.
        var joints = vertices.SelectMany(static vertex =>
            new[] { (ushort)vertex.Bone.Index, (ushort)(vertex.Weight == 0 ? 0 : vertex.OtherBone.Index), (ushort)0, (ushort)0 });
        Write(primitive, "JOINTS_0", DimensionType.VEC4, joints, EncodingType.UNSIGNED_SHORT, 4);
        Write(primitive, "WEIGHTS_0", DimensionType.VEC4, vertices.Select(static vertex => new Vector4(1 - vertex.Weight, vertex.Weight, 0, 0)));
    }

    /// <summary>
    /// Puts each attribute in a buffer view of its own. Values that come as single numbers need
    /// valuesPerVertex to get the vertex count: 40 joint numbers at 4 each make 10 vertices.
    /// </summary>
    private static void Write<T>(
        MeshPrimitive primitive, string name, DimensionType dimensions, IEnumerable<T> values,
        EncodingType encoding = EncodingType.FLOAT, int valuesPerVertex = 1) where T : unmanaged
    {
        var array = values.ToArray();
        var file = primitive.LogicalParent.LogicalParent;
        var accessor = file.CreateAccessor();
        var view = file.UseBufferView(ToBytes(array), 0, null, 0, BufferMode.ARRAY_BUFFER);
        accessor.SetVertexData(view, 0, array.Length / valuesPerVertex, new AttributeFormat(dimensions, encoding));
        primitive.SetVertexAccessor(name, accessor);
    }

    private static byte[] ToBytes<T>(T[] values) where T : unmanaged => MemoryMarshal.AsBytes<T>(values).ToArray();

    private static void WriteClip(Animation animation, FigureClip clip, Figure figure, Node[] joints)
    {
        // A clip of 0.6 seconds gives 14.4, rounded to 14 steps and 15 poses, as both ends are
        // sampled. The minimum of 1 keeps very short clips from dividing by zero.
        var frames = Math.Max((int)MathF.Round(clip.Seconds * FramesPerSecond), 1);
        var poses = Enumerable.Range(0, frames + 1).Select(frame => figure.SamplePose(clip, frame / (float)frames)).ToArray();
        foreach (var bone in figure.Bones)
        {
            // A bone that never leaves its bind pose gets no channel and keeps the local matrix of
            // its node.
            if (poses.Any(pose => pose.GetRotation(bone) != Quaternion.Identity))
                animation.CreateRotationChannel(joints[bone.Index], Keys(pose => Mirror(pose.GetRotation(bone))));
            if (poses.Any(pose => pose.GetOffset(bone) != bone.Offset))
                animation.CreateTranslationChannel(joints[bone.Index], Keys(pose => Mirror(pose.GetOffset(bone))));
        }

        // glTF animations have no loop flag, so it travels as extra data. Hold and Stop both give
        // false.
        animation.Extras = new JsonObject { ["loops"] = clip.WrapMode == ClipWrapMode.Loop };

        // Spreads the keys evenly so that the last falls on the clip's full length despite the
        // rounding. The length must be above zero, since equal times would be duplicate keys and
        // make ToDictionary throw.
        Dictionary<float, T> Keys<T>(Func<SkeletonPose, T> value) =>
            poses.Index().ToDictionary(item => clip.Seconds * item.Index / frames, item => value(item.Item));
    }

    private static Vector3 Mirror(Vector3 position) => position with { X = -position.X };

    /// <summary>
    /// Mirroring x keeps turns about the x axis and reverses those about y and z.
    /// </summary>
    private static Quaternion Mirror(Quaternion rotation) => new(rotation.X, -rotation.Y, -rotation.Z, rotation.W);
}
