namespace LuaInterface;

/// <summary>A handle to a Lua table.</summary>
public interface ILuaTable : IDisposable
{
    /// <summary>Whether the handle was released or its state was closed. Such a handle is treated like null.</summary>
    bool IsReleased { get; }

    /// <summary>The length of the array part.</summary>
    int Length { get; }

    object? this[string key] { get; set; }

    /// <summary>An element of the array part. The first index is 1.</summary>
    object? this[int index] { get; set; }

    object?[] ToArray();

    /// <summary>The array part of a table that contains only numbers. Implementations can avoid boxing them.</summary>
    double[] ToNumbers() => [.. ToArray().Select(value => (double)value!)];

    IEnumerable<KeyValuePair<object, object?>> Pairs();

    /// <summary>Calls a function in the table, with the table as the first argument.</summary>
    object?[] CallMethod(string name, params ReadOnlySpan<object?> args);
}
