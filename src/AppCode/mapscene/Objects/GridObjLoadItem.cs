namespace GameEngine.SceneNS;

/// <summary>Gets a copy of one of the map's objects and owns it until disposed.</summary>
/// <param name="successCallback">Receives the copy.</param>
/// <param name="failCallBack">Called when the object can't be had.</param>
[LuaVisible]
public sealed class GridObjLoadItem(
    int main_type, int sub_type, int level, int season_type, bool snow_flag,
    Action<EngineObject?>? successCallback, Action? failCallBack)
{
    private Action<EngineObject?>? _success = successCallback;
    private Action? _fail = failCallBack;
    private SceneObject? _object;
    private bool _isDispose;
    private bool _loading;

    /// <summary>Does nothing while the object loads. The callbacks may come before the call returns.</summary>
    public void StartLoad()
    {
        if (_isDispose || _loading)
            return;

        // A second load takes the first one's place.
        Destroy();
        _loading = true;
        GridObjResHelper.instance.LoadGridObj(main_type, sub_type, level, season_type, snow_flag, FinishLoad);
    }

    /// <summary>Ends a running load and destroys the copy.</summary>
    public void Dispose()
    {
        if (_isDispose)
            return;

        Cancel();
        Destroy();
        (_success, _fail) = (null, null);
        _isDispose = true;
    }

    private void FinishLoad(SceneObject? template)
    {
        // It may be cancelled while its bundle answers others.
        if (!_loading)
            return;

        _loading = false;
        if (template == null)
        {
            _fail?.Invoke();
            return;
        }

        _object = template.Instantiate();
        _success?.Invoke(_object);
    }

    private void Cancel()
    {
        if (!_loading)
            return;

        _loading = false;
        GridObjResHelper.instance.CancelLoad(main_type, sub_type, level, season_type, snow_flag, FinishLoad);
    }

    private void Destroy()
    {
        if (_object != null)
            _object.DestroyNow();
        _object = null;
    }
}
