using LuaInterface.Binding;
using LuaInterface.Native;

namespace LuaInterface;

/// <summary>The one state in which the game's scripts live. One at a time, on the thread that made it.</summary>
[LuaVisible]
public sealed unsafe partial class LuaState : IDisposable
{
    private const int DeepestNesting = 150;

    private readonly int _thread = Environment.CurrentManagedThreadId;
    private readonly nint _main;
    private Exception? _cause;
    private bool _isTooDeep;
    private bool _isClosing;

    /// <param name="useJit">Whether the scripts are compiled to machine code.</param>
    public LuaState(bool useJit = true)
    {
        if (Current != null)
            throw new InvalidOperationException("The scripts' last state is still open.");

        LuaLibrary.Open();
        _main = Lua.NewState();
        Running = _main;
        Current = this;
        Lua.SetPanic(_main, &HostCall.Panic);
        try
        {
            Lua.OpenStandardLibraries(_main);
            OpenHost(UseCompiler(useJit));
            UseLoader();
        }
        catch
        {
            Dispose();
            throw;
        }
    }

    /// <summary>None between the close of a state and the start of the next one.</summary>
    internal static LuaState? Current { get; private set; }

    /// <summary>The Lua thread that called the host last.</summary>
    internal static nint Running { get; set; }

    /// <summary>How many calls into the scripts, and threads that they start in each other, are running.</summary>
    internal int Depth { get; private set; }

    /// <summary>Whether the state is closed, or will be as soon as the running script returns.</summary>
    public bool IsClosed => _isClosing;

    /// <summary>Kilobytes that the scripts use.</summary>
    public int MemoryUse => Lua.Collect(_main, GarbageOrder.CountKilobytes, 0);

    /// <summary>Frees all that no script can reach any more.</summary>
    public void CollectGarbage() => Lua.Collect(_main, GarbageOrder.Collect, 0);

    /// <param name="pause">How much the scripts' memory grows between two collections; 100 collects without a break.</param>
    /// <param name="speed">How fast a collection runs against the growth, in percent.</param>
    public void SetGarbagePolicy(int pause, int speed)
    {
        Lua.Collect(_main, GarbageOrder.SetPause, pause);
        Lua.Collect(_main, GarbageOrder.SetStepMultiplier, speed);
        Lua.Collect(_main, GarbageOrder.Restart, 0);
    }

    /// <summary>Closes the state. Asked for by a script, it waits until that script has returned.</summary>
    public void Dispose()
    {
        _isClosing = true;
        CloseIfAsked();
    }

    internal void CloseIfAsked()
    {
        if (_isClosing && Depth == 0 && Current == this)
            Close();
    }

    internal void ThrowIfOtherThread()
    {
        if (Environment.CurrentManagedThreadId != _thread)
            throw new InvalidOperationException("Scripts can only be called on the main thread.");
    }

    /// <summary>Counts a call into the scripts, or a thread that starts in another one; false when they go too deep.</summary>
    internal bool TryEnter()
    {
        // Listeners go on after an error. If they could call again, each level would double the work.
        _isTooDeep |= Depth >= DeepestNesting;
        if (!_isTooDeep)
            Depth++;
        return !_isTooDeep;
    }

    /// <param name="L">The Lua thread that was running before the call.</param>
    /// <param name="depth">That before the call: a stack overflow can keep threads from counting down.</param>
    internal void Leave(nint L, int depth)
    {
        (Running, Depth) = (L, depth);

        // The outermost call goes on, and so does a thread in it.
        _isTooDeep &= depth > (L == _main ? 1 : 2);
    }

    /// <summary>Takes the error of a failed call from the stack.</summary>
    internal LuaException TakeError(nint L)
    {
        var text = LuaRead.Text(L, -1) ?? "unknown error";
        Lua.Pop(L, 1);
        var cause = _cause != null && text.Contains(_cause.Message) ? _cause : null;
        _cause = null;
        return new LuaException(text, cause);
    }

    /// <summary>An error of the host, with the traceback of the running script.</summary>
    internal LuaException MakeError(nint L, string text)
    {
        Lua.GetItem(L, Lua.Registry, Host.Describe);
        LuaPush.Text(L, text);
        Lua.Call(L, 1, 1, 0);
        return TakeError(L);
    }

    /// <summary>Keeps an error that goes through a script, for its stack.</summary>
    internal void RememberCause(Exception exception) => _cause = exception;

    private void Close()
    {
        LuaLoader.Dispose();
        Lua.Close(_main);
        Current = null;
        Running = 0;
        LuaObjects.Clear();
        LuaCallbacks.Clear();
    }
}
