using GameEngine.ResNS;

namespace GameEngine.SceneNS;

/// <summary>An object that draws a part of the map with a copy of its material. It is hidden until that has arrived.</summary>
internal sealed class MapLayer
{
    private readonly SceneObject _node;
    private readonly MeshRenderer _renderer;
    private readonly string _materialPath;
    private readonly SceneResource _material;
    private readonly Action _onReady;
    private bool _isShown;

    /// <param name="onReady">Called when the material has arrived or failed.</param>
    public MapLayer(string name, SceneObject parent, string materialPath, bool isShown, Action onReady)
    {
        _node = new SceneObject(name);
        _node.SetActive(false);
        _node.Transform.SetParent(parent.Transform, keepWorldPlace: false);
        _renderer = _node.AddComponent<MeshRenderer>();
        _renderer.Mesh = Mesh = new Mesh { Name = name };
        _materialPath = materialPath;
        _material = new SceneResource(OnLoaded);
        _isShown = isShown;
        _onReady = onReady;
    }

    public Mesh Mesh { get; }

    /// <summary>Whether the material's request has ended; a layer without one is drawn plainly.</summary>
    public bool IsReady => _material.IsDone;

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

    public void Load() => _material.Load(_materialPath, LoadPriority.Normal);

    public void Destroy()
    {
        _material.GiveBack();
        Mesh.DestroyNow();

        // It may have gone with the scene.
        if (_node != null)
            _node.DestroyNow();
    }

    private void OnLoaded()
    {
        if (_material.Asset is Material material)
            _renderer.SharedMaterial = new Material(material);
        _onReady();
        _node.SetActive(_isShown);
    }
}
