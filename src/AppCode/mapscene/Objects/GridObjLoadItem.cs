namespace GameEngine.SceneNS;

/// <summary>Loads one of the map's objects and owns the instance until disposed.</summary>
/// <param name="successCallback">Receives the instance.</param>
/// <param name="failCallBack">Called if the object can't be loaded.</param>
[LuaVisible]
public sealed class GridObjLoadItem(
    int main_type, int sub_type, int level, int season_type, bool snow_flag,
    Action<EngineObject?>? successCallback, Action? failCallBack)
{
    private Action<EngineObject?>? _onLoaded = successCallback;
    private Action? _onFailed = failCallBack;
    private SceneObject? _instance;
    private bool _isDisposed;
    private bool _isLoading;

    /// <summary>Starts loading, unless a load is in progress. May call a callback before it returns.</summary>
    public void StartLoad()
    {
        if (_isDisposed || _isLoading)
            return;

        // Loading again replaces the previous instance.
        Destroy();
        _isLoading = true;
        GridObjResHelper.instance.LoadGridObj(main_type, sub_type, level, season_type, snow_flag, OnPrefabLoaded);
    }

    /// <summary>Cancels the load and destroys the instance.</summary>
    public void Dispose()
    {
        if (_isDisposed)
            return;

        Cancel();
        Destroy();
        (_onLoaded, _onFailed) = (null, null);
        _isDisposed = true;
    }

    private void OnPrefabLoaded(SceneObject? prefab)
    {
        // An earlier callback for the same bundle may have canceled this load, too late to stop this call.
        if (!_isLoading)
            return;

        _isLoading = false;
        if (prefab == null)
        {
            _onFailed?.Invoke();
            return;
        }

        _instance = prefab.Instantiate();
        if (_isDisposed)
            Destroy();      // one of its scripts has disposed this item
        else
            _onLoaded?.Invoke(_instance);
    }

    private void Cancel()
    {
        if (!_isLoading)
            return;

        _isLoading = false;
        GridObjResHelper.instance.CancelLoad(main_type, sub_type, level, season_type, snow_flag, OnPrefabLoaded);
    }

    private void Destroy()
    {
        if (_instance != null)
            _instance.DestroyNow();
        _instance = null;
    }
}
