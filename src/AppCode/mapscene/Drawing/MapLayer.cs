using GameEngine.ResNS;

namespace GameEngine.SceneNS;

/// <summary>Draws a part of the map in its own mesh and with its own copy of a material. Hidden until the material is loaded.</summary>
internal sealed class MapLayer
{
    private readonly SceneObject _node;
    private readonly MeshRenderer _renderer;
    private readonly string _materialPath;
    private readonly ResourceHandle _materialResource;
    private readonly Action _onReady;
    private bool _isShown;

    /// <param name="onReady">Called when the material has loaded or failed.</param>
    public MapLayer(string name, SceneObject parent, string materialPath, bool isShown, Action onReady)
    {
        _node = new SceneObject(name);
        _node.SetActive(false);
        _node.Transform.SetParent(parent.Transform, keepWorldPosition: false);
        _renderer = _node.AddComponent<MeshRenderer>();
        _renderer.Mesh = Mesh = new Mesh { Name = name };
        _materialPath = materialPath;
        _materialResource = new ResourceHandle(OnLoaded);
        _isShown = isShown;
        _onReady = onReady;
    }

    public Mesh Mesh { get; }

    /// <summary>Whether the material has loaded or failed. If it failed, the layer is drawn without a material.</summary>
    public bool IsReady => _materialResource.IsDone;

    public bool IsShown
    {
        get => _isShown;
        set
        {
            _isShown = value;
            if (IsReady)
                _node.SetActive(value);
        }
    }

    public Material? Material => _renderer.SharedMaterial;

    public Transform Transform => _node.Transform;

    public void Load() => _materialResource.Load(_materialPath, LoadPriority.Normal);

    public void Destroy()
    {
        _materialResource.Release();
        Mesh.DestroyNow();

        // The scene may already have destroyed the object.
        if (_node != null)
            _node.DestroyNow();
    }

    private void OnLoaded()
    {
        if (_materialResource.Asset is Material material)
            _renderer.SharedMaterial = new Material(material);
        _onReady();
        _node.SetActive(_isShown);
    }
}
