namespace Platform;

/// <summary>Draws a mesh with its object's transform.</summary>
public sealed class MeshRenderer : Renderer
{
    private Bounds _worldBounds;
    private Bounds _meshBounds;
    private int _matrixVersion = -1;

    [Saved]
    public Mesh? Mesh
    {
        get;
        set => SetBatchProperty(ref field, value);
    }

    public override Bounds WorldBounds
    {
        get
        {
            if (Mesh == null)
                return new Bounds(Transform.Position, Vector3.Zero);

            if (_matrixVersion != Transform.MatrixVersion || _meshBounds != Mesh.Bounds)
            {
                (_matrixVersion, _meshBounds) = (Transform.MatrixVersion, Mesh.Bounds);
                _worldBounds = _meshBounds.Transform(Transform.LocalToWorld);
            }

            return _worldBounds;
        }
    }

    /// <summary>The batch that draws this renderer. Null if it draws itself.</summary>
    internal StaticBatch? Batch { get; set; }

    protected internal override void OnEnabled()
    {
        if (Batch == null)
            base.OnEnabled();
        else if (!Transform.IsChildOf(Batch.Transform))
            Batch.Remove(this);
    }

    protected internal override void OnDestroyed()
    {
        if (Batch != null)
            Batch.Remove(this);
    }

    private protected override void OnBatchKeyChanged()
    {
        if (Batch != null)
            Batch.Remove(this);
    }

    internal override void CollectDraws(Camera camera, DrawQueue queue)
    {
        if (Mesh == null)
            return;

        for (var submesh = 0; submesh < Mesh.SubmeshCount; submesh++)
        {
            var (first, count) = Mesh.GetSubmesh(submesh);
            queue.Add(this, Mesh, first, count, GetSubmeshMaterial(submesh), Transform.LocalToWorld);
        }
    }
}
