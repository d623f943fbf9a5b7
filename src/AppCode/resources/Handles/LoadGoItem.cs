using GameEngine.Utils;

namespace GameEngine.ResNS;

/// <summary>
/// Loads one resource and holds it until disposed. This kind makes a copy of the loaded object, which goes with the handle.
/// </summary>
[LuaVisible]
public class LoadGoItem(string path, Action<EngineObject?>? successCallback, Action? failCallBack, Action? cancelCallback)
{
    private protected readonly string _path = path;

    private Action<EngineObject?>? _success = successCallback;
    private Action? _fail = failCallBack;
    private Action? _cancel = cancelCallback;
    private bool _isDispose;
    private ResItem? _item;
    private bool _loading;
    private bool _isLoaded;
    private EngineObject? _asset;

    /// <summary>Does nothing while the handle loads or after its end.</summary>
    /// <param name="permanentHold">Whether the resource stays cached without references.</param>
    public void StartLoad(bool permanentHold)
    {
        if (_isDispose || _loading)
            return;

        // A second load takes the first one's place.
        Destroy();
        _loading = true;
        BeginLoad(permanentHold);
    }

    /// <summary>The shared resource itself; none until loaded.</summary>
    public EngineObject? GetRes() => _item?.res;

    /// <summary>Ends a running load or gives the resource back.</summary>
    public void Dispose()
    {
        if (_isDispose)
            return;

        // A callback may try again.
        _isDispose = true;
        Cancel();
        Destroy();
        (_success, _fail, _cancel) = (null, null, null);
    }

    /// <summary>Hears the end of the load.</summary>
    [LuaVisible(false)]
    public void OK(LoadResult lr)
    {
        if (!_loading)
        {
            lr.item?.ReleaseRef();
            return;
        }

        _loading = false;
        _item = lr.item;
        _isLoaded = _item != null;
        if (_isLoaded)
            HandOver();
        else
            _fail?.Invoke();
    }

    [LuaVisible(false)]
    public void Cancel()
    {
        if (!_loading)
            return;

        _loading = false;
        ResManager.Instance.CancelLoadRes(_path, OK);
        _cancel?.Invoke();
    }

    [LuaVisible(false)]
    public void Destroy()
    {
        if (!_isLoaded)
            return;

        _isLoaded = false;
        if (_asset != null)
            _asset.DestroyNow();
        _asset = null;
        GameLogger.Assert(_item != null);
        _item?.ReleaseRef();
        _item = null;
    }

    private protected virtual void BeginLoad(bool permanentHold) =>
        ResManager.Instance.LoadRes(_path, OK, permanentHold: permanentHold);

    /// <summary>Hands over what the caller wants of the loaded item.</summary>
    private protected virtual void HandOver()
    {
        var copy = GetRes() is SceneObject template ? template.Instantiate() : null;
        _asset = copy;
        Succeed(copy);
    }

    private protected void Succeed(EngineObject? result) => _success?.Invoke(result);
}
