using LuaInterface.Binding;
using LuaInterface.Native;

namespace LuaInterface;

/// <summary>
/// Keeps one value of the scripts alive. Two handles are equal when they hold the same value. A handle that is dropped
/// without release is released later on the main thread.
/// </summary>
internal abstract unsafe class LuaHandle : IDisposable, IEquatable<LuaHandle>
{
    private readonly LuaState _state;
    private readonly nint _address;
    private int _reference;

    /// <summary>Main thread only, like all members.</summary>
    protected LuaHandle(nint L, int index)
    {
        _state = LuaState.Current!;
        _address = (nint)Lua.ToPointer(L, index);
        Lua.PushCopy(L, index);
        _reference = Lua.Keep(L, Lua.Registry);
        _state.CountHandle();
    }

    ~LuaHandle()
    {
        if (_reference != 0)
            _state.ReleaseLater(_reference);
    }

    public bool IsReleased => _reference == 0 || _state.IsClosed;

    public void Dispose()
    {
        if (!IsReleased && DirectRead.IsRunning)
            _state.ReleaseLater(_reference);
        else if (!IsReleased)
            _state.Release(_reference);
        _reference = 0;
        GC.SuppressFinalize(this);
    }

    public bool Equals(LuaHandle? other) =>
        ReferenceEquals(this, other)
        || (other != null && _address == other._address && _state == other._state && !IsReleased && !other.IsReleased);

    public override bool Equals(object? obj) => Equals(obj as LuaHandle);

    public override int GetHashCode() => _address.GetHashCode();

    /// <summary>Whether the handle is alive and holds the value at a place of the stack.</summary>
    internal bool IsFor(nint L, int index) => !IsReleased && (nint)Lua.ToPointer(L, index) == _address;

    /// <summary>Puts the value on the stack; nil once the handle is released.</summary>
    internal void Push(nint L)
    {
        if (IsReleased)
            Lua.PushNil(L);
        else
            Lua.GetItem(L, Lua.Registry, _reference);
    }

    protected void ThrowIfReleased() => ObjectDisposedException.ThrowIf(IsReleased, this);
}
