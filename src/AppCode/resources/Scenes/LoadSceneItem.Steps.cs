using System.Collections;
using GameEngine.Utils;
using Plugins.Base;

namespace GameEngine.ResNS;

public sealed partial class LoadSceneItem
{
    /// <summary>Cancels the load or unloads the scene.</summary>
    public void Cancel()
    {
        switch (_loadState)
        {
            case LoadSate.LS_UNLOADINGSCENE:
                break;
            case LoadSate.LS_LOADINGSCENE:
                _isCancelled = true;
                break;
            case LoadSate.LS_LOADINGAB:
                _isCancelled = true;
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
        if (_isCancelled)
        {
            _path = null;
            _loadState = LoadSate.LS_NOLOAD;
            ReleaseItem();
            Unload(true);
            return;
        }

        if (_item == null)
        {
            GameLogger.Warning("{0} SceneABLoad Failed, item is null", _path);
            Fail();
            return;
        }

        var scenes = GetRes() is Bundle bundle ? bundle.SceneNames : [];
        if (scenes.Count == 0)
        {
            GameLogger.Warning("{0} sceneNames is empty!", _path);
            Fail();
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
            Fail();
            if (_isCancelled)
                Unload(false);
        }
        else if (_isCancelled)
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
        ReleaseItem();
        Unload(isUnloaded);
    }

    private void Fail()
    {
        _loadState = LoadSate.LS_NOLOAD;
        ReleaseItem();
        _isLoading = false;
        _isLoaded = false;
        _sceneName = null;
        _onFailed?.Invoke();
    }

    private void ReleaseItem()
    {
        var item = _item;
        _item = null;
        if (item == null)
            return;

        if (_isCached)
            item.ReleaseRef();
        else
            ResManager.Instance.DelRes(item);
    }
}
