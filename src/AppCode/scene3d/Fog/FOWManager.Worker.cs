using System.Diagnostics;

namespace GameEngine.SceneNS;

/// <summary>The thread that computes the picture. It sleeps until a pass is wanted.</summary>
public sealed partial class FOWManager
{
    /// <summary>Held during a whole pass, on whichever thread.</summary>
    private readonly Lock _pass = new();
    private readonly AutoResetEvent _wanted = new(false);
    private volatile bool _isStopping;
    private Thread? mThread;

    /// <summary>Seconds that the last pass took.</summary>
    private float mElapsed;

    private void StartWorker()
    {
        if (mThread != null)
            return;

        _isStopping = false;
        mThread = new Thread(ThreadUpdate) { IsBackground = true, Name = "fog of war" };
        mThread.Start();
    }

    private void StopWorker()
    {
        _isStopping = true;
        _wanted.Set();
        mThread?.Join();
        mThread = null;
        if (mState == FOW_State.NeedUpdate)
            mState = FOW_State.Blending;
    }

    private void ThreadUpdate()
    {
        while (!_isStopping)
        {
            _wanted.WaitOne();
            if (_isStopping || mState != FOW_State.NeedUpdate)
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

            mElapsed = (int)Stopwatch.GetElapsedTime(start).TotalMilliseconds * 0.001f;
            mState = FOW_State.UpdateTexture0;
        }
    }
}
