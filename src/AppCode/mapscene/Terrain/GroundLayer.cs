using GameEngine.ResNS;

namespace GameEngine.SceneNS;

/// <summary>An object that draws a part of the ground with a material of its own. It is hidden until that has arrived.</summary>
internal sealed class GroundLayer
{
    private readonly SceneObject _node;
    private readonly MeshRenderer _renderer;
    private readonly string _materialPath;
    private readonly Action _onReady;

    /// <param name="onReady">Called when the material has arrived or failed.</param>
    public GroundLayer(string name, Transform parent, string materialPath, Action onReady)
    {
        _node = new SceneObject(name);
        _node.SetActive(false);
        _node.Transform.SetParent(parent, keepWorldPlace: false);
        _renderer = _node.AddComponent<MeshRenderer>();
        _renderer.Mesh = Mesh = new Mesh { Name = name };
        _materialPath = materialPath;
        _onReady = onReady;
    }

    public Mesh Mesh { get; }

    /// <summary>Whether the material's request has ended; a layer without one is drawn plainly.</summary>
    public bool IsReady { get; private set; }

    /// <summary>Whether the layer shows itself when it is ready.</summary>
    public bool IsShown { get; init; } = true;

    public Material? Material => _renderer.SharedMaterial;

    public void Load() => ResManager.Instance.LoadRes(_materialPath, OnLoaded);

    public void Destroy()
    {
        if (IsReady)
            ResManager.Instance.ReleaseResRef(_materialPath);
        else
            ResManager.Instance.CancelLoadRes(_materialPath, OnLoaded);
        Mesh.DestroyNow();
        _node.DestroyNow();
    }

    private void OnLoaded(LoadResult result)
    {
        IsReady = true;
        _renderer.SharedMaterial = result.item?.res as Material;
        _onReady();
        _node.SetActive(IsShown);
    }
}
