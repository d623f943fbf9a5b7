using System.Collections.Concurrent;

namespace Platform;

/// <summary>
/// Reads the next second of long sounds on a separate thread so that it is in the system's file
/// cache when the mixing thread needs it. Otherwise, a slow disk would interrupt all sounds.
/// </summary>
internal sealed class SoundPrefetcher : IDisposable
{
    /// <summary>Milliseconds between rounds of reading.</summary>
    private const int PauseMilliseconds = 200;

    private readonly ConcurrentQueue<WaveDecoder> _newSounds = new();
    private readonly List<WaveDecoder> _sounds = [];
    private readonly byte[] _buffer = new byte[1 << 16];
    private readonly AutoResetEvent _soundAdded = new(false);
    private Thread? _thread;
    private volatile bool _isEnding;

    public void Add(SoundDecoder decoder)
    {
        if (decoder is not WaveDecoder { IsLong: true } sound)
            return;

        _newSounds.Enqueue(sound);
        _soundAdded.Set();
        if (_thread != null)
            return;

        _thread = new Thread(Run) { Name = "sound files", IsBackground = true };
        _thread.Start();
    }

    public void Dispose()
    {
        _isEnding = true;
        _soundAdded.Set();
    }

    /// <summary>Reads ahead for all sounds. Returns whether any is still playing.</summary>
    private bool PrefetchAll()
    {
        while (_newSounds.TryDequeue(out var sound))
            _sounds.Add(sound);
        for (var i = _sounds.Count - 1; i >= 0; i--)
        {
            if (!TryRead(_sounds[i]))
                _sounds.RemoveAt(i);
        }

        return _sounds.Count > 0;
    }

    private bool TryRead(WaveDecoder sound)
    {
        try
        {
            return sound.Prefetch(_buffer);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            // The mixing thread will get the same error and log it.
            return false;
        }
    }

    private void Run()
    {
        while (!_isEnding)
            _soundAdded.WaitOne(PrefetchAll() ? PauseMilliseconds : Timeout.Infinite);
    }
}
