namespace Platform;

/// <summary>An asset that is being loaded. Coroutines can wait for it. Main thread only.</summary>
public sealed class AssetLoad<T> : IWaitable where T : EngineObject
{
    private readonly Task _backgroundTask;
    private Func<T?>? _buildAsset;
    private T? _asset;

    /// <param name="backgroundTask">Loads the asset on other threads.</param>
    /// <param name="buildAsset">Returns the loaded asset. Called once, on the main thread.</param>
    internal AssetLoad(Task backgroundTask, Func<T?> buildAsset)
    {
        _backgroundTask = backgroundTask;
        _buildAsset = buildAsset;
    }

    public bool IsDone
    {
        get
        {
            if (_buildAsset is not { } finish)
                return true;
            if (!_backgroundTask.IsCompleted)
                return false;

            _buildAsset = null;
            _asset = finish();
            return true;
        }
    }

    /// <summary>Null while the asset is loading, or if it can't be loaded.</summary>
    public T? Asset => IsDone ? _asset : null;
}
