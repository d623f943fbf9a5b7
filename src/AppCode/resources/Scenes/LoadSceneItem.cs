using System.Collections;
using GameEngine.Utils;
using Plugins.Base;

namespace GameEngine.ResNS;

/// <summary>
/// Loads a scene from a bundle in addition to the current scenes, and unloads it when disposed. Each instance loads only once.
/// </summary>
public sealed class LoadSceneItem(string path, Action<EngineObject?>? successCallback, Action? failCallBack)
{
    /// <summary>Whether scene bundles stay cached after use.</summary>
    private static bool s_keepsBundlesCached;

    private string? _path = path;
    private Action<EngineObject?>? _onLoaded = successCallback;
    private Action? _onFailed = failCallBack;
    private Action<bool>? _onUnloaded;
    private LoadSate _loadState;
    private bool _isDisposed;
    private bool _isLoading;
    private bool _isCanceled;
    private bool _isLoaded;

    /// <summary>Whether the scene's bundle stays cached after use. Determined when the load starts.</summary>
    private bool _keepsBundleCached;

    private string? _sceneName;

    /// <summary>The scene's bundle while the scene is loading or loaded.</summary>
    private ResItem? _item;

    public string? MapPath => _path;

    public static bool GetCacheMode() => s_keepsBundlesCached;

    public static bool SetCacheMode(bool state) => s_keepsBundlesCached = state;

    /// <summary>Loads a scene's bundle into the cache if scene bundles stay cached. Returns whether they do.</summary>
    public static bool PreloadSceneItem(string path)
    {
        if (s_keepsBundlesCached)
            ResManager.Instance.LoadRes(LoadParam.ABLoadParam(path, null));
        return s_keepsBundlesCached;
    }

    public string? GetSceneName() => _sceneName;

    /// <summary>The scene's bundle.</summary>
    public EngineObject? GetRes() => _item?.res;

    public void StartLoad()
    {
        if (_isDisposed || _isLoading)
            return;

        _isLoading = true;
        if (_loadState != LoadSate.LS_NONE)
            return;

        _loadState = LoadSate.LS_LOADINGAB;
        var request = LoadParam.ABLoadParam(_path!, SceneABLoadOK);
        request.isNeedCache = _keepsBundleCached = s_keepsBundlesCached;
        ResManager.Instance.LoadRes(request);
    }

    /// <summary>Makes this the active scene, which receives new objects.</summary>
    /// <param name="state">Unused.</param>
    public void SetSceneActiveState(bool state)
    {
        if (string.IsNullOrEmpty(_sceneName))
            return;

        var world = Engine.Current.World;
        if (world.FindScene(_sceneName) is { } scene)
            world.ActiveScene = scene;
        else
            GameLogger.Error("{0} is not valid", _sceneName);
    }

    /// <summary>Cancels the load or unloads the scene, then calls the callback once.</summary>
    /// <param name="unloadCB">Receives whether everything was unloaded.</param>
    public void Dispose(Action<bool>? unloadCB)
    {
        _onUnloaded += unloadCB;
        if (_isDisposed)
        {
            if (_loadState is LoadSate.LS_NONE or LoadSate.LS_NOLOAD)
                Unload(true);
            return;
        }

        _isDisposed = true;
        (_onLoaded, _onFailed) = (null, null);
        Cancel();
    }

    /// <summary>Cancels the load or unloads the scene.</summary>
    public void Cancel()
    {
        switch (_loadState)
        {
            case LoadSate.LS_UNLOADINGSCENE:
                break;
            case LoadSate.LS_LOADINGSCENE:
                _isCanceled = true;
                break;
            case LoadSate.LS_LOADINGAB:
                _isCanceled = true;
                if (ResManager.Instance.CancelLoadResOnWaitTask(_path!, SceneABLoadOK) > 0)
                {
                    _loadState = LoadSate.LS_NOLOAD;
                    Unload(true);
                }

                break;
            default:
                Destroy();
                break;
        }
    }

    public void Destroy()
    {
        if (!_isLoaded)
        {
            Unload(true);
            return;
        }

        _isLoaded = false;
        BaseCoroutineHelper.Instance.StartCoroutine(UnloadScene());
    }

    /// <summary>Calls the callbacks that were passed to <see cref="Dispose"/>.</summary>
    public void Unload(bool res)
    {
        var callback = _onUnloaded;
        _onUnloaded = null;
        callback?.Invoke(res);
    }

    private void SceneABLoadOK(LoadResult result)
    {
        _item = result.item;
        if (_isCanceled)
        {
            _path = null;
            _loadState = LoadSate.LS_NOLOAD;
            ReleaseBundle();
            Unload(true);
            return;
        }

        if (_item == null)
        {
            GameLogger.Warning("{0} SceneABLoad Failed, item is null", _path);
            OnLoadFailed();
            return;
        }

        var scenes = GetRes() is Bundle bundle ? bundle.SceneNames : [];
        if (scenes.Count == 0)
        {
            GameLogger.Warning("{0} sceneNames is empty!", _path);
            OnLoadFailed();
            return;
        }

        GameLogger.Assert(scenes.Count == 1);
        _sceneName = scenes[0];
        BaseCoroutineHelper.Instance.StartCoroutine(LoadScene(_sceneName));
    }

    private IEnumerator LoadScene(string name)
    {
        _loadState = LoadSate.LS_LOADINGSCENE;
        var load = Engine.Current.World.LoadScene(name, additive: true);
        yield return load;

        if (load?.Scene == null)
        {
            GameLogger.Warning("{0} LoadSceneAsync Failed, ao {1}", name, load == null ? "is null" : "not done");
            OnLoadFailed();
            if (_isCanceled)
                Unload(false);
        }
        else if (_isCanceled)
        {
            yield return UnloadScene();
        }
        else
        {
            _loadState = LoadSate.LS_NOLOAD;
            _isLoading = false;
            _isLoaded = true;
            _onLoaded?.Invoke(GetRes());
        }
    }

    private IEnumerator UnloadScene()
    {
        _loadState = LoadSate.LS_UNLOADINGSCENE;

        // An object in the scene may have requested the unloading, and its code must finish first.
        yield return null;
        var isUnloaded = Engine.Current.World.UnloadScene(_sceneName!);
        _loadState = LoadSate.LS_NOLOAD;
        if (!isUnloaded)
        {
            GameLogger.Error("异步卸载出错 {0}", _sceneName);
            GameLogger.Error("unload {0} failed", _sceneName);
        }

        _sceneName = null;
        ReleaseBundle();
        Unload(isUnloaded);
    }

    private void OnLoadFailed()
    {
        _loadState = LoadSate.LS_NOLOAD;
        ReleaseBundle();
        _isLoading = false;
        _isLoaded = false;
        _sceneName = null;
        _onFailed?.Invoke();
    }

    private void ReleaseBundle()
    {
        var item = _item;
        _item = null;
        if (item == null)
            return;

        if (_keepsBundleCached)
            item.ReleaseRef();
        else
            ResManager.Instance.DelRes(item);
    }

    public enum LoadSate
    {
        LS_NONE = 0,
        LS_LOADINGAB = 1,
        LS_LOADINGSCENE = 2,
        LS_UNLOADINGSCENE = 3,

        /// <summary>Loading or unloading has ended, successfully or not.</summary>
        LS_NOLOAD = 4,
    }
}
