using System.Diagnostics;

namespace GameEngine.SceneNS;

/// <summary>The thread that computes the picture. It sleeps until a pass is wanted.</summary>
public sealed partial class FOWManager
{
    /// <summary>Held during a whole pass, on whichever thread.</summary>
    private readonly Lock _pass = new();
    private readonly AutoResetEvent _wanted = new(false);
    private volatile bool _isStopping;
    private Thread? _worker;

    /// <summary>Seconds that the last pass took.</summary>
    private float _passSeconds;

    private void StartWorker()
    {
        if (_worker != null)
            return;

        _isStopping = false;
        _worker = new Thread(ThreadUpdate) { IsBackground = true, Name = "fog of war" };
        _worker.Start();
    }

    private void StopWorker()
    {
        _isStopping = true;
        _wanted.Set();
        _worker?.Join();
        _worker = null;
        if (_state == FOW_State.NeedUpdate)
            _state = FOW_State.Blending;
    }

    private void ThreadUpdate()
    {
        while (!_isStopping)
        {
            _wanted.WaitOne();
            if (_isStopping || _state != FOW_State.NeedUpdate)
                continue;

            var start = Stopwatch.GetTimestamp();
            try
            {
                lock (_pass)
                    UpdateBuffer();
            }
            catch (Exception exception)
            {
                // Scripts write the revealers. Here, a mistake in them would end the game.
                GameConsole.Exception(exception);
            }

            _passSeconds = (int)Stopwatch.GetElapsedTime(start).TotalMilliseconds * 0.001f;
            _state = FOW_State.UpdateTexture0;
        }
    }
}
