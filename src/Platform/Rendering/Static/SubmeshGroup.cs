namespace Platform;

/// <summary>Submeshes with the same material, combined into one mesh.</summary>
internal sealed class SubmeshGroup
{
    private readonly Material? _material;
    private readonly Member[] _members;

    /// <param name="worldToBatch">From world space to the space of the batch's object.</param>
    public SubmeshGroup(List<RendererSubmesh> submeshes, in Matrix4x4 worldToBatch)
    {
        _material = submeshes[0].Renderer.GetSubmeshMaterial(submeshes[0].SubmeshIndex);
        _members = new Member[submeshes.Count];
        var combiner = new MeshCombiner();
        for (var i = 0; i < submeshes.Count; i++)
        {
            var (renderer, submesh) = submeshes[i];
            var first = combiner.IndexCount;
            combiner.Add(renderer.Mesh!, submesh, renderer.Transform.LocalToWorld * worldToBatch, renderer.LightmapScaleOffset);
            _members[i] = new Member(renderer, first, combiner.IndexCount);
        }

        Mesh = combiner.Build();
    }

    public Mesh Mesh { get; }

    /// <summary>
    /// Adds as few draws as possible. A draw is only split at members that are removed, disabled or on a layer that the camera doesn't
    /// draw. Members out of view are left out at its start and end, but not in between.
    /// </summary>
    public void CollectDraws(StaticBatch batch, Camera camera, in Frustum frustum, DrawQueue queue)
    {
        var (first, end) = (-1, -1);
        Member? firstVisible = null;
        foreach (var member in _members)
        {
            var renderer = member.Renderer;
            if (renderer.Batch != batch || !renderer.IsRunning || !camera.IsLayerVisible(renderer.SceneObject.Layer))
            {
                Add();
                continue;
            }

            if (!frustum.Intersects(renderer.WorldBounds))
                continue;

            firstVisible ??= member;
            first = first < 0 ? member.FirstIndex : first;
            end = member.EndIndex;
        }

        Add();

        void Add()
        {
            if (firstVisible != null)
                queue.Add(firstVisible.Renderer, Mesh, first, end - first, _material, batch.Transform.LocalToWorld)
                    .LightmapScaleOffset = new Vector4(1, 1, 0, 0);
            (first, end, firstVisible) = (-1, -1, null);
        }
    }

    /// <param name="FirstIndex">The renderer's first index in the combined mesh.</param>
    /// <param name="EndIndex">The index after the renderer's last one.</param>
    private sealed record Member(MeshRenderer Renderer, int FirstIndex, int EndIndex);
}
