namespace Platform;

/// <summary>Submeshes with the same material, combined into one mesh.</summary>
internal sealed class StaticGroup
{
    /// <summary>Maximum difference between two transformation matrices that counts as a rounding error.</summary>
    private const float MatrixTolerance = 0.01f;

    private readonly Material? _material;
    private readonly Member[] _members;

    /// <param name="toRoot">From world space to the space of the batch's object.</param>
    public StaticGroup(List<RendererSubmesh> submeshes, in Matrix4x4 toRoot)
    {
        _material = submeshes[0].Renderer.MaterialOf(submeshes[0].Submesh);
        _members = new Member[submeshes.Count];
        var builder = new MeshCombiner();
        for (var i = 0; i < submeshes.Count; i++)
        {
            var (renderer, submesh) = submeshes[i];
            var first = builder.IndexCount;
            var toBatch = renderer.Transform.LocalToWorld * toRoot;
            builder.Add(renderer.Mesh!, submesh, toBatch, renderer.LightmapPlace);
            _members[i] = new Member(renderer, first, builder.IndexCount, toBatch) { MoveCount = renderer.Transform.MoveCount };
        }

        Mesh = builder.Build();
    }

    public Mesh Mesh { get; }

    /// <summary>
    /// Adds as few draws as possible. Only disabled members split a draw. Members out of view are left out at the start and end of a draw,
    /// but drawn in between.
    /// </summary>
    public void Collect(StaticBatch batch, Camera camera, in Frustum frustum, DrawQueue queue)
    {
        var (first, end) = (-1, -1);
        Member? shown = null;
        foreach (var member in _members)
        {
            var renderer = member.Renderer;
            if (renderer.Batch == batch && HasMoved(member, batch))
                batch.Remove(renderer);
            if (renderer.Batch != batch || !renderer.IsRunning || !camera.Draws(renderer.SceneObject.Layer))
            {
                Add();
                continue;
            }

            if (!frustum.Intersects(renderer.WorldBounds))
                continue;

            shown ??= member;
            first = first < 0 ? member.FirstIndex : first;
            end = member.EndIndex;
        }

        Add();

        void Add()
        {
            if (shown != null)
                queue.Add(shown.Renderer, Mesh, first, end - first, _material, batch.Transform.LocalToWorld)
                    .LightmapScaleOffset = new Vector4(1, 1, 0, 0);
            (first, end, shown) = (-1, -1, null);
        }
    }

    /// <summary>Whether code has moved the object relative to the batch, such as a door.</summary>
    private static bool HasMoved(Member member, StaticBatch batch)
    {
        var transform = member.Renderer.Transform;
        if (member.MoveCount == transform.MoveCount)
            return false;

        member.MoveCount = transform.MoveCount;
        var difference = transform.LocalToWorld - member.ToBatch * batch.Transform.LocalToWorld;
        var sum = Vector4.Abs(difference.X) + Vector4.Abs(difference.Y) + Vector4.Abs(difference.Z) + Vector4.Abs(difference.W);
        return Vector4.Dot(sum, Vector4.One) > MatrixTolerance;
    }

    /// <param name="FirstIndex">The renderer's first index in the combined mesh.</param>
    /// <param name="EndIndex">The index after the renderer's last one.</param>
    /// <param name="ToBatch">The renderer's transformation relative to the batch's object.</param>
    private sealed record Member(MeshRenderer Renderer, int FirstIndex, int EndIndex, Matrix4x4 ToBatch)
    {
        /// <summary>The transform's move count when it was last compared.</summary>
        public int MoveCount { get; set; }
    }
}
