namespace Platform;

/// <summary>Draws a mesh whose corners follow bones, wherever its own object stands.</summary>
public sealed class SkinnedRenderer : Renderer
{
    private Matrix4x4[] _ways = [];

    [Saved]
    public Mesh? Mesh { get; set; }

    /// <summary>In the order in which the mesh counts them.</summary>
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
                var place = bone.LocalToWorld.Translation;
                (min, max) = (Vector3.Min(min, place), Vector3.Max(max, place));
            }

            // Turns keep lengths, so any bone tells how large the figure is.
            var reach = Mesh.BoneReach * Vector3.TransformNormal(Vector3.UnitY, Bones[0].LocalToWorld).Length();
            return Bounds.Between(min - new Vector3(reach), max + new Vector3(reach));
        }
    }

    internal override void Collect(Camera camera, DrawQueue queue)
    {
        if (Mesh == null)
            return;

        FollowBones(Mesh.BonesFromMesh);
        for (var part = 0; part < Mesh.PartCount; part++)
        {
            var (first, count) = Mesh.GetPart(part);
            queue.Add(this, Mesh, first, count, MaterialOf(part), Transform.LocalToWorld).Bones = _ways;
        }
    }

    private void FollowBones(Matrix4x4[] fromMesh)
    {
        var count = Math.Min(fromMesh.Length, Bones.Length);
        if (_ways.Length != count)
            _ways = new Matrix4x4[count];
        for (var i = 0; i < count; i++)
            _ways[i] = fromMesh[i] * Bones[i].LocalToWorld;
    }
}
