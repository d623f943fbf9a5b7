namespace Platform;

/// <summary>Draws the renderers that <see cref="StaticObjects.Combine"/> has combined.</summary>
internal sealed class StaticBatch : Renderer
{
    private readonly List<StaticGroup> _groups = [];
    private readonly HashSet<MeshRenderer> _members = [];
    private Bounds _bounds;

    public override Bounds WorldBounds => _bounds.Transform(Transform.LocalToWorld);

    public void Combine(List<MeshRenderer> renderers)
    {
        var toRoot = Transform.WorldToLocal;
        foreach (var submeshes in GroupByKey(renderers))
            _groups.Add(new StaticGroup(submeshes, toRoot));

        var min = new Vector3(float.PositiveInfinity);
        var max = new Vector3(float.NegativeInfinity);
        foreach (var group in _groups)
            (min, max) = (Vector3.Min(min, group.Mesh.Bounds.Min), Vector3.Max(max, group.Mesh.Bounds.Max));
        _bounds = Bounds.Between(min, max);

        foreach (var renderer in renderers)
        {
            _members.Add(renderer);
            renderer.Batch = this;
            if (IsRunning)
                Engine.Current.Graphics.Renderers.Remove(renderer);
        }
    }

    /// <summary>Removes a renderer, which then draws itself again.</summary>
    public void Remove(MeshRenderer renderer)
    {
        renderer.Batch = null;
        _members.Remove(renderer);
        if (renderer.IsRunning)
            Engine.Current.Graphics.Renderers.Add(renderer);
    }

    /// <summary>Always true, since each combined object has its own layer.</summary>
    internal override bool IsDrawnBy(Camera camera) => true;

    internal override void Collect(Camera camera, DrawQueue queue)
    {
        var frustum = new Frustum(camera.ViewProjection);
        foreach (var group in _groups)
            group.Collect(this, camera, frustum, queue);
    }

    protected internal override void OnDestroyed()
    {
        foreach (var renderer in _members.ToArray())
            Remove(renderer);
        foreach (var group in _groups)
            group.Mesh.DestroyNow();
    }

    private static IEnumerable<List<RendererSubmesh>> GroupByKey(List<MeshRenderer> renderers)
    {
        var groups = new Dictionary<BatchKey, List<RendererSubmesh>>();
        foreach (var renderer in renderers)
        {
            for (var submesh = 0; submesh < renderer.Mesh!.PartCount; submesh++)
            {
                var key = new BatchKey(renderer.MaterialOf(submesh), renderer.LightmapIndex, renderer.SortingLayer, renderer.SortingOrder);
                if (!groups.TryGetValue(key, out var submeshes))
                    groups[key] = submeshes = [];
                submeshes.Add(new RendererSubmesh(renderer, submesh));
            }
        }

        return groups.Values;
    }

    private sealed record BatchKey(Material? Material, int LightmapIndex, string SortingLayer, int SortingOrder);
}

/// <summary>A submesh of a renderer's mesh.</summary>
internal sealed record RendererSubmesh(MeshRenderer Renderer, int Submesh);
