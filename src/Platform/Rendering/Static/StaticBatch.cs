namespace Platform;

/// <summary>Draws the renderers that <see cref="StaticBatching.Combine"/> has combined.</summary>
internal sealed class StaticBatch : Renderer
{
    /// <summary>Maximum difference between two transformation matrices that counts as a rounding error.</summary>
    private const float MatrixTolerance = 0.01f;

    private static readonly Bounds s_unlimitedBounds = new(Vector3.Zero, new Vector3(1e15f));

    private readonly List<SubmeshGroup> _groups = [];

    /// <summary>The combined renderers, with their transformations relative to this object.</summary>
    private readonly Dictionary<MeshRenderer, Matrix4x4> _members = [];
    private Bounds _localBounds;

    /// <summary>Whether any member may have moved since the last draw.</summary>
    private bool _mayHaveMovedMembers;

    /// <summary>Unlimited after a combined object has moved, since it may have left the old bounds.</summary>
    public override Bounds WorldBounds => _mayHaveMovedMembers ? s_unlimitedBounds : _localBounds.Transform(Transform.LocalToWorld);

    public void Combine(List<MeshRenderer> renderers)
    {
        var toRoot = Transform.WorldToLocal;
        foreach (var submeshes in GroupSubmeshes(renderers))
            _groups.Add(new SubmeshGroup(submeshes, toRoot));

        var min = new Vector3(float.PositiveInfinity);
        var max = new Vector3(float.NegativeInfinity);
        foreach (var group in _groups)
            (min, max) = (Vector3.Min(min, group.Mesh.Bounds.Min), Vector3.Max(max, group.Mesh.Bounds.Max));
        _localBounds = Bounds.FromMinMax(min, max);

        foreach (var renderer in renderers)
        {
            _members.Add(renderer, renderer.Transform.LocalToWorld * toRoot);
            renderer.Batch = this;
            renderer.Transform.Moved += OnMemberMoved;
            if (IsRunning)
                Engine.Current.Graphics.Renderers.Remove(renderer);
        }
    }

    /// <summary>Removes a renderer, which then draws itself again. An empty batch is destroyed to free its meshes.</summary>
    public void Remove(MeshRenderer renderer)
    {
        renderer.Batch = null;
        renderer.Transform.Moved -= OnMemberMoved;
        _members.Remove(renderer);
        if (renderer.IsRunning)
            Engine.Current.Graphics.Renderers.Add(renderer);
        if (_members.Count == 0)
            Destroy();
    }

    /// <summary>Always true, since the layer of each combined object is checked separately.</summary>
    internal override bool IsDrawnBy(Camera camera) => true;

    internal override void CollectDraws(Camera camera, DrawQueue queue)
    {
        if (_mayHaveMovedMembers)
            RemoveMovedMembers();

        var frustum = new Frustum(camera.ViewProjection);
        foreach (var group in _groups)
            group.CollectDraws(this, camera, frustum, queue);
    }

    protected internal override void OnDisabled()
    {
        base.OnDisabled();

        // Objects that were moved out of this one stay visible, so they must draw themselves again.
        if (_mayHaveMovedMembers)
            RemoveMovedMembers();
    }

    protected internal override void OnDestroyed()
    {
        foreach (var renderer in _members.Keys)
            Remove(renderer);
        foreach (var group in _groups)
            group.Mesh.DestroyNow();
    }

    private void OnMemberMoved() => _mayHaveMovedMembers = true;

    /// <summary>Removes members that have moved relative to this object, such as doors, or that are no longer its descendants.</summary>
    private void RemoveMovedMembers()
    {
        var toWorld = Transform.LocalToWorld;
        foreach (var (renderer, toBatch) in _members)
        {
            var difference = renderer.Transform.LocalToWorld - toBatch * toWorld;
            var sum = Vector4.Abs(difference.X) + Vector4.Abs(difference.Y) + Vector4.Abs(difference.Z) + Vector4.Abs(difference.W);
            if (Vector4.Dot(sum, Vector4.One) > MatrixTolerance || !renderer.Transform.IsChildOf(Transform))
                Remove(renderer);
        }

        _mayHaveMovedMembers = false;
    }

    private static IEnumerable<List<RendererSubmesh>> GroupSubmeshes(List<MeshRenderer> renderers)
    {
        var groups = new Dictionary<BatchKey, List<RendererSubmesh>>();
        foreach (var renderer in renderers)
        {
            for (var submesh = 0; submesh < renderer.Mesh!.SubmeshCount; submesh++)
            {
                var key = new BatchKey(
                    renderer.GetSubmeshMaterial(submesh), renderer.LightmapIndex, renderer.SortingLayer, renderer.SortingOrder);
                if (!groups.TryGetValue(key, out var submeshes))
                    groups[key] = submeshes = [];
                submeshes.Add(new RendererSubmesh(renderer, submesh));
            }
        }

        return groups.Values;
    }

    private sealed record BatchKey(Material? Material, int LightmapIndex, string SortingLayer, int SortingOrder);
}

internal sealed record RendererSubmesh(MeshRenderer Renderer, int SubmeshIndex);
