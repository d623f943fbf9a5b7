using System.Collections;

namespace Platform;

/// <summary>
/// A coroutine, resumed once per frame. It yields what to wait for: null or any plain value for the next frame,
/// <see cref="WaitSeconds"/>, <see cref="WaitEndOfFrame"/>, an <see cref="IWaitable"/>, a <see cref="Task"/>, or another
/// enumerator to run first. Errors of a yielded <see cref="Task"/> are only thrown if the coroutine reads its result.
/// </summary>
public sealed class Coroutine : IWaitable
{
    private readonly Stack<IEnumerator> _steps = new();
    private readonly GameClock _clock;
    private int _waitFrame;
    private double _waitUntil;
    private WaitSeconds? _waitSeconds;
    private IWaitable? _waitable;
    private Task? _awaitedTask;
    private bool _isResuming;

    internal Coroutine(Component owner, IEnumerator steps, GameClock clock)
    {
        Owner = owner;
        FirstSteps = steps;
        _clock = clock;
        _steps.Push(steps);
    }

    public bool IsDone { get; private set; }

    internal Component Owner { get; }

    internal IEnumerator FirstSteps { get; }

    /// <summary>The owner's coroutine that was started before this one.</summary>
    internal Coroutine? Older { get; set; }

    internal Coroutine? Newer { get; set; }

    internal bool WaitsForEndOfFrame { get; private set; }

    /// <summary>Ends the coroutine. It cannot be resumed.</summary>
    public void Stop()
    {
        IsDone = true;
        if (!_isResuming)
            DisposeSteps();
    }

    internal void ResumeIfReady(bool atEndOfFrame)
    {
        if (IsDone || WaitsForEndOfFrame != atEndOfFrame)
            return;

        if (atEndOfFrame || IsWaitOver())
            Resume();
    }

    /// <summary>Runs until the next wait.</summary>
    internal void Resume()
    {
        _isResuming = true;
        try
        {
            while (!IsDone && !ResumeOnce())
            {
            }
        }
        catch (Exception exception)
        {
            GameConsole.Exception(exception);
            IsDone = true;
        }

        _isResuming = false;
        if (IsDone)
            DisposeSteps();
    }

    /// <summary>Returns whether the coroutine has to wait now.</summary>
    private bool ResumeOnce()
    {
        var steps = _steps.Peek();
        if (steps.MoveNext())
            return BeginWait(steps.Current);

        _steps.Pop();
        (steps as IDisposable)?.Dispose();
        IsDone |= _steps.Count == 0;
        return false;
    }

    private bool BeginWait(object? wait)
    {
        if (wait is Task { IsCompleted: true })
            return false;

        _waitFrame = _clock.FrameCount;
        _waitSeconds = wait as WaitSeconds;
        _waitable = wait as IWaitable;
        _awaitedTask = wait as Task;
        WaitsForEndOfFrame = wait is WaitEndOfFrame;
        if (_waitSeconds != null)
            _waitUntil = GetTime(_waitSeconds) + _waitSeconds.Seconds;

        if (wait is not IEnumerator further || wait is IWaitable)
            return true;

        _steps.Push(further);
        return false;
    }

    private bool IsWaitOver()
    {
        if (_waitFrame == _clock.FrameCount)
            return false;
        if (_waitSeconds != null)
            return GetTime(_waitSeconds) >= _waitUntil;
        return _awaitedTask?.IsCompleted ?? (_waitable == null || IsOver(_waitable));
    }

    private bool IsOver(IWaitable waitable)
    {
        try
        {
            return waitable.IsDone;
        }
        catch (Exception exception)
        {
            GameConsole.Exception(exception);
            Stop();
            return false;
        }
    }

    private double GetTime(WaitSeconds wait) => wait.Scaled ? _clock.Time : _clock.UnscaledTime;

    private void DisposeSteps()
    {
        while (_steps.TryPop(out var steps))
        {
            try
            {
                (steps as IDisposable)?.Dispose();
            }
            catch (Exception exception)
            {
                GameConsole.Exception(exception);
            }
        }
    }
}
