using GameEngine.ResNS;
using GameEngine.Utils;

namespace GameEngine.CharaSLG;

/// <summary>Loads a model for instancing, either of a unit or of its shadow.</summary>
internal sealed class InstancedModel(string errorPrefix)
{
    private string _name = "";
    private string _path = "";
    private ResItem? _item;
    private SceneObject? _instance;
    private bool _isLoading;

    /// <summary>Whether the model has loaded or failed.</summary>
    public bool IsDone { get; private set; }

    /// <summary>Null if the model is missing or invalid.</summary>
    public SLGUnitInstRenderer? Renderer { get; private set; }

    public void Load(string path, string name)
    {
        if (IsDone || _isLoading)
            return;

        (_path, _name, _isLoading) = (path, name, true);
        ResManager.Instance.LoadRes(path, OnLoaded, null, LoadPriority.High);
    }

    /// <summary>Releases the model, which can then be loaded again.</summary>
    public void Release()
    {
        if (_isLoading)
            ResManager.Instance.CancelLoadRes(_path, OnLoaded);
        if (_instance != null)
            _instance.Destroy();
        _item?.ReleaseRef();
        (_item, _instance, Renderer, IsDone, _isLoading) = (null, null, null, false, false);
    }

    private void OnLoaded(LoadResult result)
    {
        _isLoading = false;
        IsDone = true;
        if (result.item?.res is not SceneObject asset)
        {
            result.item?.ReleaseRef();
            GameLogger.Error($"{errorPrefix}资源加载错误:{_name}");
            return;
        }

        _item = result.item;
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
