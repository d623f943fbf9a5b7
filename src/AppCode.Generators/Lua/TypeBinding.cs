using System.Collections;

namespace AppCode.Generators.Lua;

/// <summary>The generated code for a type.</summary>
/// <param name="FileName">Empty if the type needs no file of its own.</param>
/// <param name="Registration">An expression that registers the type; empty if there is nothing to register.</param>
/// <param name="Callbacks">The delegate types in its members.</param>
/// <param name="UnboundMethods">Public methods without an overload that scripts can call.</param>
internal sealed record TypeBinding(
    string FileName, string Code, string Registration,
    EquatableList<CallbackBinding> Callbacks, EquatableList<UnboundMethod> UnboundMethods);

/// <summary>The function that creates a delegate of one type from a script function.</summary>
/// <param name="Registration">An expression that registers a constructor for scripts; empty if they get none.</param>
internal sealed record CallbackBinding(string Name, string Code, string Registration);

/// <summary>A list that is equal to another list with equal items, so unchanged code isn't generated again.</summary>
internal readonly struct EquatableList<T>(IReadOnlyList<T> items) : IEquatable<EquatableList<T>>, IEnumerable<T>
{
    private readonly IReadOnlyList<T> _items = items;

    public bool Equals(EquatableList<T> other) => _items.SequenceEqual(other._items);

    public override bool Equals(object? obj) => obj is EquatableList<T> other && Equals(other);

    public override int GetHashCode() => _items.Count;

    public IEnumerator<T> GetEnumerator() => _items.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
