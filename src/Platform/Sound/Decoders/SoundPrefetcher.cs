using System.Collections.Concurrent;

namespace Platform;

/// <summary>
/// Reads the next second of long sounds on a separate thread so that it is in the system's file
/// cache when the mixing thread needs it. Otherwise, a slow disk would interrupt all sounds.
/// </summary>
internal sealed class SoundPrefetcher : IDisposable
{
    private const int PrefetchIntervalMilliseconds = 200;

    private readonly ConcurrentQueue<WaveDecoder> _newDecoders = new();
    private readonly List<WaveDecoder> _decoders = [];
    private readonly byte[] _buffer = new byte[1 << 16];
    private readonly AutoResetEvent _soundAdded = new(false);
    private Thread? _thread;
    private volatile bool _isDisposed;

    public void Add(SoundDecoder decoder)
    {
        if (decoder is not WaveDecoder { NeedsPrefetching: true } sound)
            return;

        _newDecoders.Enqueue(sound);
        _soundAdded.Set();
        if (_thread != null)
            return;

        _thread = new Thread(Run) { Name = "sound files", IsBackground = true };
        _thread.Start();
    }

    public void Dispose()
    {
        _isDisposed = true;
        _soundAdded.Set();
    }

    /// <summary>Reads ahead for all sounds. Returns whether any is still playing.</summary>
    private bool PrefetchAll()
    {
        while (_newDecoders.TryDequeue(out var sound))
            _decoders.Add(sound);
        for (var i = _decoders.Count - 1; i >= 0; i--)
        {
            if (!TryPrefetch(_decoders[i]))
                _decoders.RemoveAt(i);
        }

        return _decoders.Count > 0;
    }

    private bool TryPrefetch(WaveDecoder decoder)
    {
        try
        {
            return decoder.Prefetch(_buffer);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            // The mixing thread will get the same error and log it.
            return false;
        }
    }

    private void Run()
    {
        while (!_isDisposed)
            _soundAdded.WaitOne(PrefetchAll() ? PrefetchIntervalMilliseconds : Timeout.Infinite);
    }
}
