namespace Platform;

/// <summary>
/// Something on the graphics card. Disposed or forgotten, it is deleted at the start of a later frame, on the main thread.
/// </summary>
internal abstract class GlObject(GlTrash trash) : IDisposable
{
    private bool _isDisposed;

    ~GlObject() => Dispose();

    /// <summary>Tells the devices apart: another run's objects are of no use.</summary>
    public bool IsOf(GlTrash other) => trash == other && !_isDisposed;

    public void Dispose()
    {
        if (_isDisposed)
            return;

        _isDisposed = true;
        Discard(trash);
        GC.SuppressFinalize(this);
    }

    /// <summary>Hands over the numbers of all that is to be deleted; may run on the collector's thread.</summary>
    protected abstract void Discard(GlTrash trash);
}
