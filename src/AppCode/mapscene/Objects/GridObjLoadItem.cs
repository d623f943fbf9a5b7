namespace GameEngine.SceneNS;

/// <summary>Gets a copy of one of the map's objects and owns it until disposed.</summary>
/// <param name="successCallback">Receives the copy.</param>
/// <param name="failCallBack">Called when the object can't be had.</param>
[LuaVisible]
public sealed class GridObjLoadItem(
    int main_type, int sub_type, int level, int season_type, bool snow_flag,
    Action<EngineObject?>? successCallback, Action? failCallBack)
{
    private Action<EngineObject?>? _onLoaded = successCallback;
    private Action? _onFailed = failCallBack;
    private SceneObject? _copy;
    private bool _isDisposed;
    private bool _isLoading;

    /// <summary>Does nothing while the object loads. The callbacks may come before the call returns.</summary>
    public void StartLoad()
    {
        if (_isDisposed || _isLoading)
            return;

        // A second load takes the first one's place.
        Destroy();
        _isLoading = true;
        GridObjResHelper.instance.LoadGridObj(main_type, sub_type, level, season_type, snow_flag, FinishLoad);
    }

    /// <summary>Ends a running load and destroys the copy.</summary>
    public void Dispose()
    {
        if (_isDisposed)
            return;

        Cancel();
        Destroy();
        (_onLoaded, _onFailed) = (null, null);
        _isDisposed = true;
    }

    private void FinishLoad(SceneObject? template)
    {
        // It may be cancelled while its bundle answers others.
        if (!_isLoading)
            return;

        _isLoading = false;
        if (template == null)
        {
            _onFailed?.Invoke();
            return;
        }

        _copy = template.Instantiate();
        _onLoaded?.Invoke(_copy);
    }

    private void Cancel()
    {
        if (!_isLoading)
            return;

        _isLoading = false;
        GridObjResHelper.instance.CancelLoad(main_type, sub_type, level, season_type, snow_flag, FinishLoad);
    }

    private void Destroy()
    {
        if (_copy != null)
            _copy.DestroyNow();
        _copy = null;
    }
}
