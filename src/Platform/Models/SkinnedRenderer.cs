namespace Platform;

/// <summary>Draws a mesh that is moved by bones. The position of its own object doesn't matter.</summary>
public sealed class SkinnedRenderer : Renderer
{
    private Matrix4x4[] _boneMatrices = [];

    [Saved]
    public Mesh? Mesh { get; set; }

    /// <summary>In the order of the mesh's bone indices.</summary>
    [Saved]
    public Transform[] Bones { get; set; } = [];

    public override Bounds WorldBounds
    {
        get
        {
            if (Mesh == null || Bones.Length == 0)
                return new Bounds(Transform.Position, Vector3.Zero);

            var (min, max) = (Bones[0].Position, Bones[0].Position);
            foreach (var bone in Bones)
            {
                var position = bone.LocalToWorld.Translation;
                (min, max) = (Vector3.Min(min, position), Vector3.Max(max, position));
            }

            // Rotation doesn't change lengths, so any bone shows how much the character is scaled.
            var radius = Mesh.MaxDistanceFromBone * Vector3.TransformNormal(Vector3.UnitY, Bones[0].LocalToWorld).Length();
            return Bounds.FromMinMax(min - new Vector3(radius), max + new Vector3(radius));
        }
    }

    internal override void CollectDraws(Camera camera, DrawQueue queue)
    {
        if (Mesh == null)
            return;

        UpdateBoneMatrices(Mesh.InverseBindMatrices);
        for (var submesh = 0; submesh < Mesh.SubmeshCount; submesh++)
        {
            var (first, count) = Mesh.GetSubmesh(submesh);
            queue.Add(this, Mesh, first, count, GetSubmeshMaterial(submesh), Transform.LocalToWorld).BoneMatrices = _boneMatrices;
        }
    }

    private void UpdateBoneMatrices(Matrix4x4[] inverseBindMatrices)
    {
        var count = Math.Min(inverseBindMatrices.Length, Bones.Length);
        if (_boneMatrices.Length != count)
            _boneMatrices = new Matrix4x4[count];
        for (var i = 0; i < count; i++)
            _boneMatrices[i] = inverseBindMatrices[i] * Bones[i].LocalToWorld;
    }
}
