namespace Platform;

/// <summary>An object on the GPU. Once disposed or garbage-collected, it is deleted on the main thread at the end of a frame.</summary>
internal abstract class GlObject(GlDeletionQueue deletions) : IDisposable
{
    private bool _isDisposed;

    ~GlObject() => Dispose();

    /// <summary>Whether the object is still usable by the device with the given queue.</summary>
    public bool IsValidFor(GlDeletionQueue deviceQueue) => deletions == deviceQueue && !_isDisposed;

    public void Dispose()
    {
        if (_isDisposed)
            return;

        _isDisposed = true;
        QueueDeletion(deletions);
        GC.SuppressFinalize(this);
    }

    /// <summary>Queues the GL handles for deletion. May run on the finalizer thread.</summary>
    protected abstract void QueueDeletion(GlDeletionQueue deletions);
}
