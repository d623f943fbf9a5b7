namespace WordFilter;

/// <summary>A value that another thread works out. Frame tasks can wait for it.</summary>
internal sealed class Pending<T> : IWaitable
{
    private volatile bool _isDone;

    public bool IsDone => _isDone;

    /// <summary>The default until it has arrived.</summary>
    public T? Value { get; private set; }

    /// <summary>Starts the work on another thread.</summary>
    public static Pending<T> Run(Func<T> work)
    {
        var pending = new Pending<T>();
        Task.Run(() =>
        {
            pending.Value = work();
            pending._isDone = true;
        });
        return pending;
    }
}
