namespace LuaInterface;

/// <summary>A handle to a Lua function. Two handles are equal if they refer to the same function of the same state.</summary>
public interface ILuaFunction : IDisposable
{
    /// <summary>Whether the handle was released or its state was closed. Such a handle is treated like null.</summary>
    bool IsReleased { get; }

    /// <summary>Calls the function and ignores its results.</summary>
    void Call(params ReadOnlySpan<object?> args);

    /// <summary>Calls the function and returns its results. Numbers are doubles.</summary>
    object?[] Invoke(params ReadOnlySpan<object?> args);
}
