using LuaInterface.Binding;
using LuaInterface.Native;

namespace LuaInterface;

/// <summary>
/// The Lua state that runs all of the game's scripts. Only one can exist at a time, and only the thread that created it may use it.
/// </summary>
[LuaVisible]
public sealed unsafe partial class LuaState : IDisposable
{
    private const int MaxNesting = 150;

    private readonly int _ownerThreadId = Environment.CurrentManagedThreadId;
    private readonly nint _mainThread;
    private Exception? _errorCause;
    private bool _isTooDeep;
    private bool _isClosing;

    /// <param name="useJit">Whether to enable the JIT compiler.</param>
    public LuaState(bool useJit = true)
    {
        if (Current != null)
            throw new InvalidOperationException("The previous Lua state is still open.");

        LuaLibrary.Open();
        _mainThread = Lua.NewState();
        RunningCoroutine = _mainThread;
        Current = this;
        Lua.SetPanic(_mainThread, &HostCall.Panic);
        try
        {
            Lua.OpenStandardLibraries(_mainThread);
            OpenHost(ConfigureCompiler(useJit));
            InstallLoader();
        }
        catch
        {
            Dispose();
            throw;
        }
    }

    /// <summary>Null while no state is open.</summary>
    internal static LuaState? Current { get; private set; }

    /// <summary>The coroutine that last called into C#, or the main thread of the state.</summary>
    internal static nint RunningCoroutine { get; set; }

    /// <summary>Nesting depth of the running calls into Lua, including coroutines that start each other.</summary>
    internal int Depth { get; private set; }

    /// <summary>Whether the state is closed, or will close once the running script returns.</summary>
    public bool IsClosed => _isClosing;

    /// <summary>The memory that the scripts use, in kilobytes.</summary>
    public int MemoryUse => Lua.Gc(_mainThread, GcCommand.CountKilobytes, 0);

    /// <summary>Runs a full garbage collection.</summary>
    public void CollectGarbage() => Lua.Gc(_mainThread, GcCommand.Collect, 0);

    /// <param name="pause">
    /// The memory use that starts the next collection cycle, in percent of the use after the previous cycle; 100 starts it immediately.
    /// </param>
    /// <param name="speed">Speed of the collector relative to memory allocation, in percent.</param>
    public void SetGarbagePolicy(int pause, int speed)
    {
        Lua.Gc(_mainThread, GcCommand.SetPause, pause);
        Lua.Gc(_mainThread, GcCommand.SetStepMultiplier, speed);
        Lua.Gc(_mainThread, GcCommand.Restart, 0);
    }

    /// <summary>Closes the state. While a script is running, this is delayed until it returns.</summary>
    public void Dispose()
    {
        _isClosing = true;
        CloseIfRequested();
    }

    internal void CloseIfRequested()
    {
        if (_isClosing && Depth == 0 && Current == this)
            Close();
    }

    internal void ThrowIfOtherThread()
    {
        if (Environment.CurrentManagedThreadId != _ownerThreadId)
            throw new InvalidOperationException("Scripts can only be called on the main thread.");
    }

    /// <summary>Counts a nested call into Lua or a coroutine start. Returns false if the nesting is too deep.</summary>
    internal bool TryEnter()
    {
        // Once the limit is hit, refuse all calls until the stack has unwound. Listeners continue after an error, so retries at every level
        // would take exponential time.
        _isTooDeep |= Depth >= MaxNesting;
        if (!_isTooDeep)
            Depth++;
        return !_isTooDeep;
    }

    /// <summary>Ends a call that <see cref="TryEnter"/> has counted.</summary>
    /// <param name="L">The coroutine that was running before the call.</param>
    /// <param name="depth">The depth before the call. It is restored rather than decremented, since a
    /// stack overflow can skip decrements.</param>
    internal void Leave(nint L, int depth)
    {
        (RunningCoroutine, Depth) = (L, depth);

        // Allow calls again once only the outermost call is left, or a coroutine directly inside it.
        _isTooDeep &= depth > (L == _mainThread ? 1 : 2);
    }

    /// <summary>Pops the error message of a failed call and returns it as an exception.</summary>
    internal LuaException PopError(nint L)
    {
        var text = LuaRead.Text(L, -1) ?? "unknown error";
        Lua.Pop(L, 1);
        var cause = _errorCause != null && text.Contains(_errorCause.Message) ? _errorCause : null;
        _errorCause = null;
        return new LuaException(text, cause);
    }

    /// <summary>Creates an exception with the traceback of the running script.</summary>
    internal LuaException CreateError(nint L, string text)
    {
        Lua.RawGetI(L, Lua.Registry, Host.AddTraceback);
        LuaPush.Text(L, text);
        Lua.Call(L, 1, 1, 0);
        return PopError(L);
    }

    /// <summary>Stores the exception behind a Lua error so that <see cref="PopError"/> can attach it.</summary>
    internal void RememberCause(Exception exception) => _errorCause = exception;

    private void Close()
    {
        LuaLoader.Dispose();
        Lua.Close(_mainThread);
        Current = null;
        RunningCoroutine = 0;
        LuaObjects.Clear();
        LuaCallbacks.Clear();
    }
}
