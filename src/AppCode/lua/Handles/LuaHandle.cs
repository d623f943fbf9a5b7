using LuaInterface.Binding;
using LuaInterface.Native;

namespace LuaInterface;

/// <summary>
/// Keeps a Lua value alive through a registry reference. Handles of the same value are equal. If a handle isn't disposed, its finalizer
/// schedules the release on the main thread.
/// </summary>
internal abstract unsafe class LuaHandle : IDisposable, IEquatable<LuaHandle>
{
    private readonly LuaState _state;
    private readonly nint _address;
    private int _reference;

    /// <summary>Must be called on the main thread, like all members.</summary>
    protected LuaHandle(nint L, int index)
    {
        _state = LuaState.Current!;
        _address = (nint)Lua.ToPointer(L, index);
        Lua.PushValue(L, index);
        _reference = Lua.CreateReference(L, Lua.RegistryIndex);
        _state.CountNewHandle();
    }

    ~LuaHandle()
    {
        if (_reference != 0)
            _state.ReleaseLater(_reference);
    }

    public bool IsReleased => _reference == 0 || _state.IsClosed;

    public void Dispose()
    {
        if (!IsReleased && FfiGetter.IsRunning)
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

    /// <summary>Whether the handle is valid and refers to the value at a stack index.</summary>
    internal bool RefersTo(nint L, int index) => !IsReleased && (nint)Lua.ToPointer(L, index) == _address;

    /// <summary>Pushes the value, or nil if the handle is released.</summary>
    internal void Push(nint L)
    {
        if (IsReleased)
            Lua.PushNil(L);
        else
            Lua.RawGetI(L, Lua.RegistryIndex, _reference);
    }

    protected void ThrowIfReleased() => ObjectDisposedException.ThrowIf(IsReleased, this);
}
