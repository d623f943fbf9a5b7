using System.Diagnostics;

namespace GameEngine.SceneNS;

// The thread that calculates the fog's texture. It waits until a pass is requested.
public sealed partial class FOWManager
{
    /// <summary>Held during a pass, which may run on either thread.</summary>
    private readonly Lock _passLock = new();
    private readonly AutoResetEvent _passRequested = new(false);
    private volatile bool _isStopping;
    private Thread? _worker;
    private float _passSeconds;

    private void StartWorker()
    {
        if (_worker != null)
            return;

        _isStopping = false;
        _worker = new Thread(RunWorker) { IsBackground = true, Name = "fog of war" };
        _worker.Start();
    }

    private void StopWorker()
    {
        _isStopping = true;
        _passRequested.Set();
        _worker?.Join();
        _worker = null;
        if (_state == FOW_State.NeedUpdate)
            _state = FOW_State.Blending;
    }

    private void RunWorker()
    {
        while (!_isStopping)
        {
            _passRequested.WaitOne();
            if (_isStopping || _state != FOW_State.NeedUpdate)
                continue;

            var start = Stopwatch.GetTimestamp();
            try
            {
                lock (_passLock)
                    UpdateBuffer();
            }
            catch (Exception exception)
            {
                // Scripts set the revealers' values. An unhandled exception in this thread would terminate the game.
                GameConsole.Exception(exception);
            }

            _passSeconds = (int)Stopwatch.GetElapsedTime(start).TotalMilliseconds * 0.001f;
            _state = FOW_State.UpdateTexture0;
        }
    }
}
