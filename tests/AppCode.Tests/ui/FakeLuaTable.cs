using LuaInterface;

namespace AppCode.Tests.ui;

/// <summary>A table of a script, in memory.</summary>
internal sealed class FakeLuaTable : Dictionary<object, object?>, ILuaTable
{
    public bool IsReleased => false;

    public int Length => 0;

    public object? this[string key]
    {
        get => base[key];
        set => base[key] = value;
    }

    public object? this[int index]
    {
        get => base[index];
        set => base[index] = value;
    }

    public object?[] ToArray() => [];

    public IEnumerable<KeyValuePair<object, object?>> Pairs() => this;

    public object?[] CallMethod(string name, params ReadOnlySpan<object?> args) => [];

    public void Dispose()
    {
    }
}
