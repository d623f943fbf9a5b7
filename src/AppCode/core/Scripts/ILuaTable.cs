namespace LuaInterface;

/// <summary>One table of the scripts.</summary>
public interface ILuaTable : IDisposable
{
    /// <summary>Whether the handle was released or its state closed; such a handle counts as none.</summary>
    bool IsReleased { get; }

    /// <summary>The length of the array part.</summary>
    int Length { get; }

    object? this[string key] { get; set; }

    /// <summary>An element of the array part, counted from 1.</summary>
    object? this[int index] { get; set; }

    object?[] ToArray();

    /// <summary>The array part of a table of numbers, without an object for each.</summary>
    double[] ToNumbers() => [.. ToArray().Select(value => (double)value!)];

    IEnumerable<KeyValuePair<object, object?>> Pairs();

    /// <summary>Calls a function of the table with the table itself as first argument.</summary>
    object?[] CallMethod(string name, params ReadOnlySpan<object?> args);
}
