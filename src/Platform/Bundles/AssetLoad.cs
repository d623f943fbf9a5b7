namespace Platform;

/// <summary>An asset that is being loaded. Coroutines can wait for it. Main thread only.</summary>
public sealed class AssetLoad<T> : IWaitable where T : EngineObject
{
    private readonly Task _work;
    private Func<T?>? _finish;
    private T? _asset;

    /// <param name="work">Loads the asset on other threads.</param>
    /// <param name="finish">Returns the loaded asset. Called once, on the main thread.</param>
    internal AssetLoad(Task work, Func<T?> finish)
    {
        _work = work;
        _finish = finish;
    }

    public bool IsDone
    {
        get
        {
            if (_finish is not { } finish)
                return true;
            if (!_work.IsCompleted)
                return false;

            _finish = null;
            _asset = finish();
            return true;
        }
    }

    /// <summary>Null while the asset is loading, or if loading failed. Failures are logged.</summary>
    public T? Asset => IsDone ? _asset : null;
}
