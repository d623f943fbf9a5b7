namespace AppCode.Generators.Lua;

/// <summary>The code written for one type that scripts see.</summary>
/// <param name="FileName">Empty when the type needs no file of its own.</param>
/// <param name="Registration">The expression that describes the type to the script layer; empty for none.</param>
/// <param name="Callbacks">The callback types that its members take.</param>
/// <param name="Missing">Public methods that scripts can't call in any form.</param>
internal sealed record TypeCode(
    string FileName, string Code, string Registration, EquatableList<CallbackCode> Callbacks, EquatableList<MissingMethod> Missing);

/// <summary>The function that makes a callback of one type from a script's function.</summary>
/// <param name="Registration">The expression that gives scripts a constructor for the type; empty for none.</param>
internal sealed record CallbackCode(string Name, string Code, string Registration);
