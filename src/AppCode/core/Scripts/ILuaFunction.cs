namespace LuaInterface;

/// <summary>One function of the scripts. Two handles are equal when they hold the same function of the same state.</summary>
public interface ILuaFunction : IDisposable
{
    /// <summary>Whether the handle was released or its state closed; such a handle counts as none.</summary>
    bool IsReleased { get; }

    /// <summary>Calls without collecting results.</summary>
    void Call(params ReadOnlySpan<object?> args);

    /// <summary>Calls and returns the results; numbers arrive as double.</summary>
    object?[] Invoke(params ReadOnlySpan<object?> args);
}
