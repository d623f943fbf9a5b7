namespace Platform;

/// <summary>Draws renderers that were combined, in their place.</summary>
internal sealed class StaticBatch : Renderer
{
    private readonly List<StaticGroup> _groups = [];
    private readonly HashSet<MeshRenderer> _members = [];
    private Bounds _bounds;

    public override Bounds WorldBounds => _bounds.Transform(Transform.LocalToWorld);

    public void Take(List<MeshRenderer> renderers)
    {
        var toRoot = Transform.WorldToLocal;
        foreach (var look in renderers.SelectMany(PartsOf).GroupBy(LookOf))
            _groups.Add(new StaticGroup([.. look], toRoot));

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

    /// <summary>Lets a renderer draw itself again.</summary>
    public void Remove(MeshRenderer renderer)
    {
        renderer.Batch = null;
        _members.Remove(renderer);
        if (renderer.IsRunning)
            Engine.Current.Graphics.Renderers.Add(renderer);
    }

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

    private static IEnumerable<(MeshRenderer Renderer, int Part)> PartsOf(MeshRenderer renderer) =>
        Enumerable.Range(0, renderer.Mesh!.PartCount).Select(part => (renderer, part));

    private static (Material?, int, string, int) LookOf((MeshRenderer Renderer, int Part) part) =>
        (part.Renderer.MaterialOf(part.Part), part.Renderer.LightmapIndex, part.Renderer.SortingLayer, part.Renderer.SortingOrder);
}
