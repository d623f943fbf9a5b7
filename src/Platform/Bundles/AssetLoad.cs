namespace Platform;

/// <summary>An asset on its way; frame tasks can wait for it. Main thread only.</summary>
public sealed class AssetLoad<T> : IWaitable where T : EngineObject
{
    private readonly Task _work;
    private Func<T?>? _finish;
    private T? _asset;

    /// <param name="work">What other threads do.</param>
    /// <param name="finish">Makes the asset of it; called once.</param>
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

    /// <summary>None while the load runs, and after a failed one, which has left an error line.</summary>
    public T? Asset => IsDone ? _asset : null;
}
