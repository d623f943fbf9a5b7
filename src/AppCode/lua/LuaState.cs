using LuaInterface.Binding;
using LuaInterface.Native;

namespace LuaInterface;

/// <summary>
/// The Lua state that runs all of the game's scripts. Only one can exist at a time, and only the thread that created it may use it.
/// </summary>
[LuaVisible]
public sealed unsafe partial class LuaState : IDisposable
{
    private const int MaxCallDepth = 150;

    private readonly int _ownerThreadId = Environment.CurrentManagedThreadId;
    private readonly nint _mainLuaThread;
    private Exception? _errorCause;
    private bool _isCallDepthExceeded;
    private bool _isClosing;

    public LuaState(bool useJit = true)
    {
        if (Current != null)
            throw new InvalidOperationException("The previous Lua state is still open.");

        LuaLibrary.Open();
        _mainLuaThread = Lua.NewState();
        RunningCoroutine = _mainLuaThread;
        Current = this;
        Lua.SetPanicHandler(_mainLuaThread, &HostCall.OnPanic);
        try
        {
            Lua.OpenStandardLibraries(_mainLuaThread);
            RunHostScripts(ConfigureJitCompiler(useJit));
            InstallModuleLoader();
        }
        catch
        {
            Dispose();
            throw;
        }
    }

    /// <summary>Null while no state is open.</summary>
    internal static LuaState? Current { get; private set; }

    /// <summary>The coroutine that last called into C#, or the state's main Lua thread. Calls into Lua use its stack.</summary>
    internal static nint RunningCoroutine { get; set; }

    /// <summary>Nesting depth of the running calls into Lua, including coroutines that start each other.</summary>
    internal int CallDepth { get; private set; }

    /// <summary>Whether the state is closed, or will close once the running script returns.</summary>
    public bool IsClosed => _isClosing;

    /// <summary>The memory that the scripts use, in kilobytes.</summary>
    public int MemoryUse => Lua.Gc(_mainLuaThread, GcCommand.CountKilobytes, 0);

    /// <summary>Runs a full garbage collection.</summary>
    public void CollectGarbage() => Lua.Gc(_mainLuaThread, GcCommand.Collect, 0);

    /// <param name="pause">
    /// The memory use that starts the next collection cycle, in percent of the use after the previous cycle; 100 starts it immediately.
    /// </param>
    /// <param name="speed">Speed of the collector relative to memory allocation, in percent.</param>
    public void SetGarbagePolicy(int pause, int speed)
    {
        Lua.Gc(_mainLuaThread, GcCommand.SetPause, pause);
        Lua.Gc(_mainLuaThread, GcCommand.SetStepMultiplier, speed);
        Lua.Gc(_mainLuaThread, GcCommand.Restart, 0);
    }

    /// <summary>Closes the state. While a script is running, this is delayed until it returns.</summary>
    public void Dispose()
    {
        _isClosing = true;
        CloseIfRequested();
    }

    internal void CloseIfRequested()
    {
        if (_isClosing && CallDepth == 0 && Current == this)
            Close();
    }

    internal void ThrowIfWrongThread()
    {
        if (Environment.CurrentManagedThreadId != _ownerThreadId)
            throw new InvalidOperationException("Scripts can only be called on the main thread.");
    }

    /// <summary>Counts a nested call into Lua or a coroutine start. Returns false if the nesting is too deep.</summary>
    internal bool TryEnterCall()
    {
        // After hitting the limit, refuse all calls until the stack has unwound. Otherwise, each level would go on to its next listener and
        // hit the limit again, which takes exponential time.
        _isCallDepthExceeded |= CallDepth >= MaxCallDepth;
        if (!_isCallDepthExceeded)
            CallDepth++;
        return !_isCallDepthExceeded;
    }

    /// <summary>Ends a call that <see cref="TryEnterCall"/> has counted.</summary>
    /// <param name="previousCoroutine">The coroutine that was running before the call.</param>
    /// <param name="previousDepth">The depth before the call. It is restored rather than decremented, since a
    /// stack overflow can skip decrements.</param>
    internal void LeaveCall(nint previousCoroutine, int previousDepth)
    {
        (RunningCoroutine, CallDepth) = (previousCoroutine, previousDepth);

        // Allow calls again once only the outermost call is left, or a coroutine directly inside it.
        _isCallDepthExceeded &= previousDepth > (previousCoroutine == _mainLuaThread ? 1 : 2);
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
    internal LuaException CreateError(nint L, string message)
    {
        Lua.RawGetI(L, Lua.RegistryIndex, HostScript.AddTraceback);
        LuaPush.Text(L, message);
        Lua.Call(L, 1, 1, 0);
        return PopError(L);
    }

    /// <summary>Stores the exception behind a Lua error so that <see cref="PopError"/> can attach it.</summary>
    internal void SetErrorCause(Exception exception) => _errorCause = exception;

    private void Close()
    {
        LuaLoader.Dispose();
        Lua.Close(_mainLuaThread);
        Current = null;
        RunningCoroutine = 0;
        LuaObjects.Clear();
        LuaCallbacks.Clear();
    }
}
