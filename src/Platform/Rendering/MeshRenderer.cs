namespace Platform;

/// <summary>Draws a mesh at its object's place.</summary>
public sealed class MeshRenderer : Renderer
{
    private Bounds _bounds;
    private int _boundsMove = -1;
    private int _boundsMesh = -1;
    private Mesh? _mesh;

    [Saved]
    public Mesh? Mesh
    {
        get => _mesh;
        set
        {
            _mesh = value;
            _boundsMove = -1;
        }
    }

    public override Bounds WorldBounds
    {
        get
        {
            if (_mesh == null)
                return new Bounds(Transform.Position, Vector3.Zero);

            if (_boundsMove != Transform.MoveCount || _boundsMesh != _mesh.Version)
            {
                (_boundsMove, _boundsMesh) = (Transform.MoveCount, _mesh.Version);
                _bounds = _mesh.Bounds.Transform(Transform.LocalToWorld);
            }

            return _bounds;
        }
    }

    internal override void Collect(Camera camera, DrawQueue queue)
    {
        if (_mesh == null)
            return;

        for (var part = 0; part < _mesh.PartCount; part++)
        {
            var (first, count) = _mesh.GetPart(part);
            queue.Add(this, _mesh, first, count, MaterialOf(part), Transform.LocalToWorld);
        }
    }
}
