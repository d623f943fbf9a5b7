using GameEngine.ResNS;
using GameEngine.Utils;

namespace GameEngine.CharaSLG;

/// <summary>Loads a model for instancing, either of a unit or of its shadow.</summary>
internal sealed class InstancedModel
{
    private readonly string _errorPrefix;
    private readonly ResourceHandle _resource;
    private string _name = "";
    private SceneObject? _instance;

    public InstancedModel(string errorPrefix) => (_errorPrefix, _resource) = (errorPrefix, new ResourceHandle(OnLoaded));

    /// <summary>Whether the model has loaded or failed.</summary>
    public bool IsDone => _resource.IsDone;

    /// <summary>Null if the model is missing or invalid.</summary>
    public SLGUnitInstRenderer? Renderer { get; private set; }

    public void Load(string path, string name)
    {
        if (IsDone || _resource.IsLoading)
            return;

        _name = name;
        _resource.Load(path);
    }

    /// <summary>Releases the model, which can then be loaded again.</summary>
    public void Release()
    {
        if (_instance != null)
            _instance.Destroy();
        _resource.Release();
        (_instance, Renderer) = (null, null);
    }

    private void OnLoaded()
    {
        if (_resource.Asset is not SceneObject asset)
        {
            GameLogger.Error($"{_errorPrefix}资源加载错误:{_name}");
            return;
        }

        _instance = asset.Instantiate(null, CharaSLGUnitMgr.instance.InstancedUnitNode);
        _instance.SetActive(false);
        Renderer = _instance.GetComponent<SLGUnitInstRenderer>();
        if (Renderer == null)
        {
            GameLogger.Error($"Inst资源中不存在必要组件:{_name}");
        }
        else if (Renderer.mesh == null)
        {
            GameLogger.Error($"Inst资源中没有正常设置Mesh:{_name}");
            Renderer = null;
        }
    }
}
