using System.Collections.Concurrent;

namespace Platform;

/// <summary>
/// Reads the next second of long sounds on a thread of its own, so that the system has it in memory when the mixing thread wants it:
/// that one would keep all sounds waiting for a slow disk.
/// </summary>
internal sealed class ReadAhead : IDisposable
{
    /// <summary>Milliseconds from one look at the sounds to the next.</summary>
    private const int Pause = 200;

    private readonly ConcurrentQueue<WaveSamples> _new = new();
    private readonly List<WaveSamples> _sounds = [];
    private readonly byte[] _part = new byte[1 << 16];
    private readonly AutoResetEvent _hasNew = new(false);
    private Thread? _thread;
    private volatile bool _isEnding;

    public void Add(Samples samples)
    {
        if (samples is not WaveSamples { IsLong: true } sound)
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

    /// <summary>Returns whether a sound still plays.</summary>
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

    private bool TryRead(WaveSamples sound)
    {
        try
        {
            return sound.ReadAhead(_part);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            // The mixing thread comes to the same place and tells it.
            return false;
        }
    }

    private void Run()
    {
        while (!_isEnding)
            _hasNew.WaitOne(Step() ? Pause : Timeout.Infinite);
    }
}
