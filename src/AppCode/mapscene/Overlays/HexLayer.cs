namespace GameEngine.SceneNS;

/// <summary>The object, material and mesh of an overlay. They exist only while there is a map.</summary>
/// <param name="height">The height above the parent, in world units.</param>
/// <param name="shapeTriangles">Triangle indices of each shape in the mesh, relative to its first vertex.</param>
/// <param name="hasUvs">Whether the mesh has texture coordinates.</param>
internal sealed class HexLayer(
    string name, float height, string materialPath, int verticesPerShape, int[] shapeTriangles, bool hasUvs = true, bool hasColors = true)
{
    private MapLayer? _layer;
    private bool _isShown;

    public MeshBatch? Batch { get; private set; }

    public bool IsShown
    {
        get => _isShown;
        set
        {
            _isShown = value;
            if (_layer != null)
                _layer.IsShown = value;
        }
    }

    /// <summary>Whether the material has loaded or failed.</summary>
    public bool IsReady => _layer is { IsReady: true };

    public Transform? Transform => _layer?.Transform;

    /// <param name="onReady">Called when the material has loaded or failed.</param>
    public void Create(SceneObject parent, Action onReady)
    {
        _layer = new MapLayer(name, parent, materialPath, _isShown, onReady);
        _layer.Transform.LocalPosition = new Vector3(0, height, 0);
        Batch = new MeshBatch(_layer.Mesh, verticesPerShape, shapeTriangles, hasUvs ? 1 : 0, hasColors);
        _layer.Load();
    }

    /// <summary>Changes the material if it is loaded.</summary>
    public void ModifyMaterial(Action<Material> modify)
    {
        if (_layer != null && _layer.Material != null)
            modify(_layer.Material);
    }

    public void Clear() => Batch?.Clear();

    public void Destroy()
    {
        _layer?.Destroy();
        (_layer, Batch) = (null, null);
    }
}
