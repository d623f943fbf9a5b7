using System.Collections;

namespace Platform;

/// <summary>
/// A coroutine, resumed once per frame. It yields what to wait for: null or any plain value for the next frame,
/// <see cref="WaitForSeconds"/>, <see cref="WaitForEndOfFrame"/>, an <see cref="IWaitable"/>, a <see cref="Task"/>, or another
/// enumerator to run first. Errors of a yielded <see cref="Task"/> are only thrown if the coroutine reads its result.
/// </summary>
public sealed class Coroutine : IWaitable
{
    private readonly Stack<IEnumerator> _enumeratorStack = new();
    private readonly GameClock _clock;
    private int _waitStartFrame;
    private double _waitEndTime;
    private WaitForSeconds? _waitSeconds;
    private IWaitable? _waitable;
    private Task? _awaitedTask;
    private bool _isResuming;

    internal Coroutine(Component owner, IEnumerator routine, GameClock clock)
    {
        Owner = owner;
        RootEnumerator = routine;
        _clock = clock;
        _enumeratorStack.Push(routine);
    }

    public bool IsDone { get; private set; }

    internal Component Owner { get; }

    internal IEnumerator RootEnumerator { get; }

    internal bool WaitsForEndOfFrame { get; private set; }

    /// <summary>Ends the coroutine. It cannot be resumed.</summary>
    public void Stop()
    {
        IsDone = true;
        if (!_isResuming)
            DisposeEnumerators();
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
            GameConsole.LogException(exception);
            IsDone = true;
        }

        _isResuming = false;
        if (IsDone)
            DisposeEnumerators();
    }

    /// <summary>Returns whether the coroutine has to wait now.</summary>
    private bool ResumeOnce()
    {
        var enumerator = _enumeratorStack.Peek();
        if (enumerator.MoveNext())
            return BeginWait(enumerator.Current);

        _enumeratorStack.Pop();
        (enumerator as IDisposable)?.Dispose();
        IsDone |= _enumeratorStack.Count == 0;
        return false;
    }

    private bool BeginWait(object? yieldedValue)
    {
        if (yieldedValue is Task { IsCompleted: true })
            return false;

        _waitStartFrame = _clock.FrameCount;
        _waitSeconds = yieldedValue as WaitForSeconds;
        _waitable = yieldedValue as IWaitable;
        _awaitedTask = yieldedValue as Task;
        WaitsForEndOfFrame = yieldedValue is WaitForEndOfFrame;
        if (_waitSeconds != null)
            _waitEndTime = GetTime(_waitSeconds) + _waitSeconds.Seconds;

        if (yieldedValue is not IEnumerator further || yieldedValue is IWaitable)
            return true;

        _enumeratorStack.Push(further);
        return false;
    }

    private bool IsWaitOver()
    {
        if (_waitStartFrame == _clock.FrameCount)
            return false;
        if (_waitSeconds != null)
            return GetTime(_waitSeconds) >= _waitEndTime;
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
            GameConsole.LogException(exception);
            Stop();
            return false;
        }
    }

    private double GetTime(WaitForSeconds wait) => wait.UsesGameTime ? _clock.Time : _clock.UnscaledTime;

    private void DisposeEnumerators()
    {
        while (_enumeratorStack.TryPop(out var steps))
        {
            try
            {
                (steps as IDisposable)?.Dispose();
            }
            catch (Exception exception)
            {
                GameConsole.LogException(exception);
            }
        }
    }
}
