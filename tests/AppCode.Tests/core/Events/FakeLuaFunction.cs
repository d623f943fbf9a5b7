using LuaInterface;

namespace AppCode.Tests.core.Events;

/// <summary>A script function that records its calls.</summary>
internal sealed class FakeLuaFunction(Action? body = null) : ILuaFunction
{
    public List<object?[]> Calls { get; } = [];

    public bool IsReleased { get; private set; }

    public void Call(params ReadOnlySpan<object?> args)
    {
        Calls.Add(args.ToArray());
        body?.Invoke();
    }

    public object?[] Invoke(params ReadOnlySpan<object?> args)
    {
        Call(args);
        return [];
    }

    public void Dispose() => IsReleased = true;
}
