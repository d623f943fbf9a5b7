using GameEngine.ResNS;
using GameEngine.Utils;

namespace GameEngine.CharaSLG;

/// <summary>A bundle of a crowd: the figure or its shadow.</summary>
/// <param name="prefix">Begins the error lines.</param>
internal sealed class InstResource(string prefix)
{
    private readonly string _prefix = prefix;
    private string _name = "";
    private string _path = "";
    private ResItem? _item;
    private SceneObject? _copy;
    private bool _isLoading;

    /// <summary>Whether the load has ended, well or not.</summary>
    public bool IsReady { get; private set; }

    /// <summary>None when the bundle is missing or lacks something.</summary>
    public SLGUnitInstRenderer? Renderer { get; private set; }

    public void Load(string path, string name)
    {
        if (IsReady || _isLoading)
            return;

        (_path, _name, _isLoading) = (path, name, true);
        ResManager.Instance.LoadRes(path, OnLoaded, null, LoadPriority.High);
    }

    /// <summary>Gives everything back; the next load begins anew.</summary>
    public void Release()
    {
        if (_isLoading)
            ResManager.Instance.CancelLoadRes(_path, OnLoaded);
        if (_copy != null)
            _copy.Destroy();
        _item?.ReleaseRef();
        (_item, _copy, Renderer, IsReady, _isLoading) = (null, null, null, false, false);
    }

    private void OnLoaded(LoadResult result)
    {
        _isLoading = false;
        IsReady = true;
        if (result.item?.res is not SceneObject asset)
        {
            result.item?.ReleaseRef();
            GameLogger.Error($"{_prefix}资源加载错误:{_name}");
            return;
        }

        _item = result.item;
        _copy = asset.Instantiate(null, CharaSLGUnitMgr.instance.InstNode);
        _copy.SetActive(false);
        Renderer = _copy.GetComponent<SLGUnitInstRenderer>();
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
