namespace Platform;

/// <summary>Parts of meshes with one look, one behind the other in one mesh.</summary>
internal sealed class StaticGroup
{
    private readonly Material? _material;
    private readonly Member[] _members;

    /// <param name="toRoot">From the world to the space of the object that carries them all.</param>
    public StaticGroup(List<MeshPart> parts, in Matrix4x4 toRoot)
    {
        _material = parts[0].Renderer.MaterialOf(parts[0].Part);
        _members = new Member[parts.Count];
        var builder = new MeshJoiner();
        for (var i = 0; i < parts.Count; i++)
        {
            var (renderer, part) = parts[i];
            var first = builder.IndexCount;
            builder.Add(renderer.Mesh!, part, renderer.Transform.LocalToWorld * toRoot, renderer.LightmapPlace);
            _members[i] = new Member(renderer, first, builder.IndexCount);
        }

        Mesh = builder.Build();
    }

    public Mesh Mesh { get; }

    /// <summary>Adds as few draws as the hidden ones leave; what the camera doesn't see is left out at both ends only.</summary>
    public void Collect(StaticBatch batch, Camera camera, in Frustum frustum, DrawQueue queue)
    {
        var (first, end) = (-1, -1);
        Member? shown = null;
        foreach (var member in _members)
        {
            var renderer = member.Renderer;
            if (renderer.Batch != batch || !renderer.IsRunning || !camera.Draws(renderer.SceneObject.Layer))
            {
                Add();
                continue;
            }

            if (!frustum.Sees(renderer.WorldBounds))
                continue;

            shown ??= member;
            first = first < 0 ? member.First : first;
            end = member.End;
        }

        Add();

        void Add()
        {
            if (shown != null)
                queue.Add(shown.Renderer, Mesh, first, end - first, _material, batch.Transform.LocalToWorld).LightmapPlace = new Vector4(1, 1, 0, 0);
            (first, end, shown) = (-1, -1, null);
        }
    }

    /// <param name="First">The first of its indices.</param>
    /// <param name="End">The first index behind them.</param>
    private sealed record Member(MeshRenderer Renderer, int First, int End);
}
