using System.Collections.Concurrent;

namespace Platform;

/// <summary>
/// Reads the next second of long sounds on a separate thread so that it is in the system's file
/// cache when the mixing thread needs it. Otherwise, a slow disk would interrupt all sounds.
/// </summary>
internal sealed class ReadAhead : IDisposable
{
    /// <summary>Milliseconds between rounds of reading.</summary>
    private const int Pause = 200;

    private readonly ConcurrentQueue<WaveDecoder> _new = new();
    private readonly List<WaveDecoder> _sounds = [];
    private readonly byte[] _buffer = new byte[1 << 16];
    private readonly AutoResetEvent _hasNew = new(false);
    private Thread? _thread;
    private volatile bool _isEnding;

    public void Add(SoundDecoder samples)
    {
        if (samples is not WaveDecoder { IsLong: true } sound)
            return;

        _new.Enqueue(sound);
        _hasNew.Set();
        if (_thread != null)
            return;

        _thread = new Thread(Run) { Name = "sound files", IsBackground = true };
        _thread.Start();
    }

    public void Dispose()
    {
        _isEnding = true;
        _hasNew.Set();
    }

    /// <summary>Reads ahead for all sounds. Returns whether any is still playing.</summary>
    private bool Step()
    {
        while (_new.TryDequeue(out var sound))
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
            return sound.ReadAhead(_buffer);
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
            _hasNew.WaitOne(Step() ? Pause : Timeout.Infinite);
    }
}
