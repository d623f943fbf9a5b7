namespace AppCode.Generators.Lua;

/// <summary>The generated code for a type.</summary>
/// <param name="FileName">Empty if the type needs no file of its own.</param>
/// <param name="Registration">An expression that registers the type; empty if there is nothing to register.</param>
/// <param name="Callbacks">The delegate types in its members.</param>
/// <param name="Missing">Public methods without an overload that scripts can call.</param>
internal sealed record TypeCode(
    string FileName, string Code, string Registration, EquatableList<CallbackCode> Callbacks, EquatableList<MissingMethod> Missing);

/// <summary>The function that creates a delegate of one type from a script function.</summary>
/// <param name="Registration">An expression that registers a constructor for scripts; empty if they get none.</param>
internal sealed record CallbackCode(string Name, string Code, string Registration);
