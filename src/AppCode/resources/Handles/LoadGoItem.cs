using GameEngine.Utils;

namespace GameEngine.ResNS;

/// <summary>
/// Loads a resource and holds it until disposed. The callback receives a new instance of the loaded object, which is destroyed with this
/// handle.
/// </summary>
[LuaVisible]
public class LoadGoItem(string path, Action<EngineObject?>? successCallback, Action? failCallBack, Action? cancelCallback)
{
    private protected readonly string _path = path;

    private Action<EngineObject?>? _onLoaded = successCallback;
    private Action? _onFailed = failCallBack;
    private Action? _onCanceled = cancelCallback;
    private bool _isDisposed;
    private ResItem? _item;
    private bool _isLoading;
    private bool _isLoaded;
    private EngineObject? _instance;

    /// <summary>Starts loading. Does nothing if a load is running or the handle is disposed.</summary>
    /// <param name="permanentHold">Whether the resource stays cached when nothing references it.</param>
    public void StartLoad(bool permanentHold)
    {
        if (_isDisposed || _isLoading)
            return;

        // Releases the result of an earlier load.
        Destroy();
        _isLoading = true;
        BeginLoad(permanentHold);
    }

    /// <summary>The shared resource, not its instance. Null until it is loaded.</summary>
    public EngineObject? GetRes() => _item?.res;

    /// <summary>Cancels a running load or releases the resource.</summary>
    public void Dispose()
    {
        if (_isDisposed)
            return;

        // Set first, since a callback may try to load again.
        _isDisposed = true;
        Cancel();
        Destroy();
        (_onLoaded, _onFailed, _onCanceled) = (null, null, null);
    }

    /// <summary>Called when the load has ended.</summary>
    [LuaVisible(false)]
    public void OK(LoadResult lr)
    {
        if (!_isLoading)
        {
            lr.item?.ReleaseRef();
            return;
        }

        _isLoading = false;
        _item = lr.item;
        _isLoaded = _item != null;
        if (_isLoaded)
            DeliverResult();
        else
            _onFailed?.Invoke();
    }

    [LuaVisible(false)]
    public void Cancel()
    {
        if (!_isLoading)
            return;

        _isLoading = false;
        ResManager.Instance.CancelLoadRes(_path, OK);
        _onCanceled?.Invoke();
    }

    [LuaVisible(false)]
    public void Destroy()
    {
        if (!_isLoaded)
            return;

        _isLoaded = false;
        if (_instance != null)
            _instance.DestroyNow();
        _instance = null;
        GameLogger.Assert(_item != null);
        _item?.ReleaseRef();
        _item = null;
    }

    private protected virtual void BeginLoad(bool permanentHold) =>
        ResManager.Instance.LoadRes(_path, OK, permanentHold: permanentHold);

    /// <summary>Passes the result to the success callback.</summary>
    private protected virtual void DeliverResult()
    {
        var instance = GetRes() is SceneObject template ? template.Instantiate() : null;
        if (_isLoaded)
            ReportSuccess(_instance = instance);
        else if (instance != null)
            instance.DestroyNow();      // one of its scripts has disposed this handle
    }

    private protected void ReportSuccess(EngineObject? result) => _onLoaded?.Invoke(result);
}
